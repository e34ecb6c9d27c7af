using System.Diagnostics;

namespace Fenwaith.Engine;

/// <summary>Access to the running program: command line arguments, quitting, and opening links in the browser.</summary>
public static class App
{
    private static readonly HandlerList _quittingHandlers = new("App.Quitting"), _frameStartingHandlers = new("App.Deliveries");
    private static IReadOnlyDictionary<string, string> _options = new Dictionary<string, string>();

    /// <summary>Command line arguments that belong to no option, in their original order.</summary>
    public static IReadOnlyList<string> Arguments { get; private set; } = [];

    /// <summary>
    /// Returns the value of a command line option: "true" for one without a value, or an empty string if it wasn't given.
    /// </summary>
    public static string GetOption(string name) => _options.GetValueOrDefault(name, "");

    /// <summary>
    /// Raised once before the program ends, however it is closed. Handlers that were added last run first, because they may depend on what
    /// earlier ones clean up.
    /// </summary>
    public static event Action Quitting { add => _quittingHandlers.Add(value); remove => _quittingHandlers.Remove(value); }

    /// <summary>Raised early in each frame, for processing data from outside the game, such as network messages.</summary>
    public static event Action FrameStarting { add => _frameStartingHandlers.Add(value); remove => _frameStartingHandlers.Remove(value); }

    /// <summary>Ends the program after this frame.</summary>
    public static void Quit() => IsQuitting = true;

    /// <summary>Function that opens a link in the browser or the mail program. Tests replace it.</summary>
    public static Action<Uri> LinkOpener { get; set; } = OpenInDefaultProgram;

    private static void OpenInDefaultProgram(Uri link) =>
        Process.Start(new ProcessStartInfo(link.AbsoluteUri) { UseShellExecute = true })?.Dispose();

    /// <summary>Opens a web address in the browser, or a mailto address in the mail program.</summary>
    /// <returns>Whether the link was opened.</returns>
    public static bool OpenLink(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var link) || !IsWebOrMailLink(link))
        {
            Log.Error($"\"{address}\" isn't a web or email address, so it wasn't opened.");
            return false;
        }
        try
        {
            LinkOpener(link.Scheme == Uri.UriSchemeMailto ? RemoveAttachments(link) : link);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"Can't open {link.AbsoluteUri}: {error.Message}");
            return false;
        }
    }

    private static bool IsWebOrMailLink(Uri link) =>
        link.Scheme == Uri.UriSchemeHttp || link.Scheme == Uri.UriSchemeHttps || link.Scheme == Uri.UriSchemeMailto;

    /// <summary>
    /// Removes everything but the address, subject and body from a mailto link. A link from another player could otherwise attach files
    /// from this computer.
    /// </summary>
    private static Uri RemoveAttachments(Uri link)
    {
        var fields = link.Query.TrimStart('?').Split('&').Where(static field => IsNamed(field, "subject") || IsNamed(field, "body"));
        return new(link.GetLeftPart(UriPartial.Path) + '?' + string.Join('&', fields));

        static bool IsNamed(string field, string name) => field.StartsWith(name + '=', StringComparison.OrdinalIgnoreCase);
    }

    internal static bool IsQuitting { get; private set; }

    internal static void RaiseFrameStarting() => _frameStartingHandlers.CallAll();
    internal static void RaiseQuitting() => _quittingHandlers.CallAll(isReversed: true);

    internal static void Reset(GameOptions options)
    {
        Arguments = options.Arguments;
        _options = options.Options;
        IsQuitting = false;
        LinkOpener = OpenInDefaultProgram;
        _quittingHandlers.Clear();
        _frameStartingHandlers.Clear();
    }

    /// <summary>Event handlers. If one throws an exception, the others still run. Calling them allocates no memory.</summary>
    private sealed class HandlerList(string name)
    {
        private readonly List<Action> _handlers = [];

        public void Add(Action handler) => _handlers.Add(handler);
        public void Remove(Action handler) => _handlers.Remove(handler);
        public void Clear() => _handlers.Clear();

        public void CallAll(bool isReversed = false)
        {
            for (var i = 0; i < _handlers.Count; i++)
            {
                try { _handlers[isReversed ? _handlers.Count - 1 - i : i](); }
                catch (Exception error) { Log.Exception(error, name); }
            }
        }
    }
}
