using System.Diagnostics;

namespace Fenwaith.Engine;

/// <summary>The running program: its command line, its shutdown, and the links that it opens.</summary>
public static class App
{
    private static readonly Handlers _quitting = new("App.Quitting"), _deliveries = new("App.Deliveries");
    private static IReadOnlyDictionary<string, string> _options = new Dictionary<string, string>();

    /// <summary>Command line arguments that belong to no option, in their original order.</summary>
    public static IReadOnlyList<string> Arguments { get; private set; } = [];

    /// <summary>
    /// Returns the value of a command line option: "true" for one without a value, or an empty string if it wasn't given.
    /// </summary>
    public static string Option(string name) => _options.GetValueOrDefault(name, "");

    /// <summary>
    /// Raised once before the program ends, however it is closed. Handlers run in reverse order, so that everything they depend on still
    /// exists.
    /// </summary>
    public static event Action Quitting { add => _quitting.Add(value); remove => _quitting.Remove(value); }

    /// <summary>Raised early in each frame. Handlers process what has arrived from outside, such as network messages.</summary>
    public static event Action Deliveries { add => _deliveries.Add(value); remove => _deliveries.Remove(value); }

    /// <summary>Ends the program after this frame.</summary>
    public static void Quit() => IsQuitting = true;

    /// <summary>Function that opens a link in the browser or the mail program. Tests replace it.</summary>
    public static Action<Uri> Browser { get; set; } = OpenBySystem;

    private static void OpenBySystem(Uri link) =>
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
            Browser(link.Scheme == Uri.UriSchemeMailto ? RemoveAttachments(link) : link);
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

    internal static void Deliver() => _deliveries.Call();
    internal static void RaiseQuitting() => _quitting.Call(isLastFirst: true);

    internal static void Reset(GameOptions options)
    {
        Arguments = options.Arguments;
        _options = options.Options;
        IsQuitting = false;
        Browser = OpenBySystem;
        _quitting.Clear();
        _deliveries.Clear();
    }

    /// <summary>Event handlers. If one throws an exception, the others still run. Calling them allocates no memory.</summary>
    private sealed class Handlers(string name)
    {
        private readonly List<Action> _members = [];

        public void Add(Action member) => _members.Add(member);
        public void Remove(Action member) => _members.Remove(member);
        public void Clear() => _members.Clear();

        public void Call(bool isLastFirst = false)
        {
            for (var i = 0; i < _members.Count; i++)
            {
                try { _members[isLastFirst ? _members.Count - 1 - i : i](); }
                catch (Exception error) { Log.Exception(error, name); }
            }
        }
    }
}
