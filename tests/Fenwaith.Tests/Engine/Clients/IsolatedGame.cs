using System.Collections.Concurrent;
using System.IO;
using System.Reflection;
using System.Runtime.Loader;

namespace Fenwaith.Tests;

/// <summary>
/// A separate game in this process. It loads its own copies of the engine, game, content and test assemblies, so that it has its own static
/// fields. Only Fenwaith.Net is shared, and the simulated network. The types of different games aren't compatible, so a test can only
/// exchange strings, numbers, system delegates and types of Fenwaith.Net with them.
/// </summary>
public class IsolatedGame : IDisposable
{
    /// <summary>
    /// Assembly contexts of games that have ended. New games reuse them, because loading and compiling the assemblies takes seconds.
    /// </summary>
    private static readonly ConcurrentBag<GameContext> _idleContexts = [];

    private readonly GameContext _context = _idleContexts.TryTake(out var idleContext) ? idleContext : new();

    /// <summary>Runs a static method of the test project inside this game, where it sees the game's static fields.</summary>
    public void Invoke(Action method) => BindToGame(method)();

    public void Invoke<T>(Action<T> method, T argument) => BindToGame(method)(argument);

    /// <summary>Runs a static method of the test project inside this game and returns its result.</summary>
    public T Evaluate<T>(Func<T> method) => BindToGame(method)();
    public TResult Evaluate<T, TResult>(Func<T, TResult> method, T argument) => BindToGame(method)(argument);

    protected T BindToGame<T>(T method) where T : Delegate
    {
        var methodInfo = method.Method;
        if (!methodInfo.IsStatic)
            throw new ArgumentException($"{methodInfo.Name} must be a static method, because games can't share objects.");
        const BindingFlags bindingFlags = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        var type = _context.TestAssembly.GetType(methodInfo.DeclaringType!.FullName!, throwOnError: true)!;
        var parameters = methodInfo.GetParameters().Select(static parameter => parameter.ParameterType).ToArray();
        return type.GetMethod(methodInfo.Name, bindingFlags, parameters)!.CreateDelegate<T>();
    }

    public virtual void Dispose()
    {
        _idleContexts.Add(_context);
        GC.SuppressFinalize(this);
    }

    private sealed class GameContext : AssemblyLoadContext
    {
        private static readonly string _assemblyFolder = Path.GetDirectoryName(typeof(IsolatedGame).Assembly.Location)!;

        public GameContext() : base("game") => TestAssembly = LoadFromAssemblyPath(typeof(IsolatedGame).Assembly.Location);

        public Assembly TestAssembly { get; }

        protected override Assembly? Load(AssemblyName assemblyName)
        {
            var isGameAssembly = assemblyName.Name!.StartsWith("Fenwaith.", StringComparison.Ordinal)
                && !assemblyName.Name.StartsWith("Fenwaith.Net", StringComparison.Ordinal);
            var isIsolated = isGameAssembly || assemblyName.Name == "Jitter2";
            return isIsolated ? LoadFromAssemblyPath(Path.Combine(_assemblyFolder, assemblyName.Name + ".dll")) : null;
        }
    }
}
