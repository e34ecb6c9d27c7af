using System.IO;
using System.Reflection;
using System.Runtime.Loader;

namespace Fenwaith.Tests;

/// <summary>
/// One of several game clients in this process. Engine, game, content and tests are loaded anew for it, so its statics are its
/// own; only the wire (Fenwaith.Net) is shared. Types of different clients never match: only texts, numbers, system delegates
/// and types of the wire go in and out.
/// </summary>
public sealed class Client : IDisposable
{
    private readonly Context _context = new();
    private readonly Action<double> _step;
    private readonly Action _end;

    /// <param name="folder">For its files; none: a temporary one.</param>
    /// <param name="hasContent">It knows the game's vehicles, maps and screens.</param>
    /// <param name="server">What its player names on the command line.</param>
    /// <param name="hostKey">It is a bot host.</param>
    /// <param name="vehicle">Also from the command line.</param>
    public Client(int seed, string folder = "", bool hasContent = false, string server = "", string hostKey = "", string vehicle = "")
    {
        _step = Own<Action<double>>(ClientSide.Step);
        _end = Own<Action>(ClientSide.End);
        Own<Action<Action<string, string>>>(ClientSide.TellErrors)(LoggedErrorsFailAttribute.Hear);
        Own<Action<int, string, bool, string, string, string>>(ClientSide.Start)(seed, folder, hasContent, server, hostKey, vehicle);
    }

    /// <summary>One frame.</summary>
    public void Step(double seconds) => _step(seconds);

    /// <summary>Runs a static method of the tests on this client's own statics.</summary>
    public void Do(Action what) => Own(what)();

    public void Do<T>(Action<T> what, T with) => Own(what)(with);

    /// <summary>The same with an answer.</summary>
    public T Ask<T>(Func<T> what) => Own(what)();
    public TAnswer Ask<T, TAnswer>(Func<T, TAnswer> what, T with) => Own(what)(with);

    private T Own<T>(T method) where T : Delegate
    {
        var called = method.Method;
        if (!called.IsStatic)
            throw new ArgumentException($"{called.Name} must be a static method: a client can't take objects of another one along.");
        const BindingFlags any = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        var type = _context.Tests.GetType(called.DeclaringType!.FullName!, throwOnError: true)!;
        var parameters = called.GetParameters().Select(static parameter => parameter.ParameterType).ToArray();
        return type.GetMethod(called.Name, any, parameters)!.CreateDelegate<T>();
    }

    public void Dispose()
    {
        _end();
        _context.Unload();
    }

    private sealed class Context : AssemblyLoadContext
    {
        private static readonly string _folder = Path.GetDirectoryName(typeof(Client).Assembly.Location)!;

        public Context() : base("client", isCollectible: true) => Tests = LoadFromAssemblyPath(typeof(Client).Assembly.Location);

        public Assembly Tests { get; }

        protected override Assembly? Load(AssemblyName name)
        {
            var isOfGame = name.Name!.StartsWith("Fenwaith.", StringComparison.Ordinal) && name.Name != "Fenwaith.Net";
            var isOwn = isOfGame || name.Name == "Jitter2";
            return isOwn ? LoadFromAssemblyPath(Path.Combine(_folder, name.Name + ".dll")) : null;
        }
    }
}

/// <summary>What runs inside a client's own context.</summary>
internal static class ClientSide
{
    private static GameHost? _game;

    public static void Start(int seed, string folder, bool hasContent, string server, string hostKey, string vehicle) =>
        _game = GameHost.Start(new()
        {
            Seed = seed,
            DataFolder = folder == "" ? null : folder,
            Options = server == "" ? [] : new() { ["server"] = server, [Game.MenuAiManager.KeyOption] = hostKey, ["vehicle"] = vehicle },
            Content = hasContent ? WholeGame.Content : [],
        });

    public static void TellErrors(Action<string, string> hear) => Log.Failed += hear;
    public static void Press(Key key) => _game!.Press(key);
    public static void Release(Key key) => _game!.Release(key);
    public static void Step(double seconds) => _game!.Advance(seconds, seconds);
    public static void End() => _game!.Dispose();
}
