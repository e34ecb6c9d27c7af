using System.Collections.Concurrent;
using System.IO;
using System.Reflection;
using System.Runtime.Loader;

namespace Fenwaith.Tests;

/// <summary>
/// A separate game in this process. It loads its own copies of the engine, game, content and test assemblies, so that it has its own static
/// fields. Only Fenwaith.Net is shared. The types of different games aren't compatible, so a test can only exchange strings, numbers,
/// system delegates and types of Fenwaith.Net with them.
/// </summary>
public class IsolatedGame : IDisposable
{
    /// <summary>
    /// Assembly contexts of games that have ended. New games reuse them, because loading and compiling the assemblies takes seconds.
    /// </summary>
    private static readonly ConcurrentBag<Context> _idle = [];

    private readonly Context _context = _idle.TryTake(out var idle) ? idle : new();

    /// <summary>Runs a static method of the test project inside this game, where it sees the game's static fields.</summary>
    public void Do(Action what) => Own(what)();

    public void Do<T>(Action<T> what, T with) => Own(what)(with);

    /// <summary>Runs a static method of the test project inside this game and returns its result.</summary>
    public T Ask<T>(Func<T> what) => Own(what)();
    public TAnswer Ask<T, TAnswer>(Func<T, TAnswer> what, T with) => Own(what)(with);

    protected T Own<T>(T method) where T : Delegate
    {
        var called = method.Method;
        if (!called.IsStatic)
            throw new ArgumentException($"{called.Name} must be a static method, because games can't share objects.");
        const BindingFlags any = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        var type = _context.TestAssembly.GetType(called.DeclaringType!.FullName!, throwOnError: true)!;
        var parameters = called.GetParameters().Select(static parameter => parameter.ParameterType).ToArray();
        return type.GetMethod(called.Name, any, parameters)!.CreateDelegate<T>();
    }

    public virtual void Dispose()
    {
        _idle.Add(_context);
        GC.SuppressFinalize(this);
    }

    private sealed class Context : AssemblyLoadContext
    {
        private static readonly string _folder = Path.GetDirectoryName(typeof(IsolatedGame).Assembly.Location)!;

        public Context() : base("game") => TestAssembly = LoadFromAssemblyPath(typeof(IsolatedGame).Assembly.Location);

        public Assembly TestAssembly { get; }

        protected override Assembly? Load(AssemblyName name)
        {
            var isOfGame = name.Name!.StartsWith("Fenwaith.", StringComparison.Ordinal)
                && name.Name != "Fenwaith.Net";
            var isOwn = isOfGame || name.Name == "Jitter2";
            return isOwn ? LoadFromAssemblyPath(Path.Combine(_folder, name.Name + ".dll")) : null;
        }
    }
}
