namespace Fenwaith.Engine;

/// <summary>The running program: its command line, its events, quitting, and opening links.</summary>
public static class App
{
    private static readonly HandlerList _quittingHandlers = new("App.Quitting");
    private static readonly HandlerList _frameStartingHandlers = new("App.Deliveries");
    private static IReadOnlyDictionary<string, string> _options = new Dictionary<string, string>();

    /// <summary>Command line arguments that belong to no option, in their original order.</summary>
    public static IReadOnlyList<string> Arguments { get; private set; } = [];

    /// <summary>Returns the value of a command line option: "true" if it has none, or an empty string if it wasn't given.</summary>
    public static string GetOption(string name) => _options.GetValueOrDefault(name, "");

    /// <summary>Raised before the program ends. Later handlers run first, because they may depend on what earlier ones clean up.</summary>
    public static event Action Quitting { add => _quittingHandlers.Add(value); remove => _quittingHandlers.Remove(value); }

    /// <summary>Raised early in each frame, for processing data from outside the game, such as network messages.</summary>
    public static event Action FrameStarting { add => _frameStartingHandlers.Add(value); remove => _frameStartingHandlers.Remove(value); }

    public static void Quit() => IsQuitting = true;

    /// <summary>Function that opens a link in the browser or the mail program. Tests replace it.</summary>
    public static Action<Uri> LinkOpener { get; set; } = Links.OpenInDefaultProgram;

    /// <summary>Opens a web address in the browser, or a mailto address in the mail program.</summary>
    /// <returns>Whether the link was opened.</returns>
    public static bool OpenLink(string address) => Links.TryOpen(address, LinkOpener);

    internal static bool IsQuitting { get; private set; }

    internal static void RaiseFrameStarting() => _frameStartingHandlers.CallAll();
    internal static void RaiseQuitting() => _quittingHandlers.CallAll(isReversed: true);

    internal static void Reset(GameOptions options)
    {
        Arguments = options.Arguments;
        _options = options.Options;
        IsQuitting = false;
        LinkOpener = Links.OpenInDefaultProgram;
        _quittingHandlers.Clear();
        _frameStartingHandlers.Clear();
    }
}

/// <summary>Event handlers. If one throws an exception, the others still run. Calling them allocates no memory.</summary>
internal sealed class HandlerList(string name)
{
    private readonly List<Action> _handlers = [];

    public void Add(Action handler) => _handlers.Add(handler);
    public void Remove(Action handler) => _handlers.Remove(handler);
    public void Clear() => _handlers.Clear();

    public void CallAll(bool isReversed = false)
    {
        for (var i = 0; i < _handlers.Count; i++)
        {
            var index = isReversed ? _handlers.Count - 1 - i : i;
            try { _handlers[index](); }
            catch (Exception error) { Log.Exception(error, name); }
        }
    }
}
