using System.Diagnostics;

namespace Fenwaith.Engine;

/// <summary>The running program.</summary>
public static class App
{
    private static readonly Handlers _quitting = new("App.Quitting"), _deliveries = new("App.Deliveries");
    private static IReadOnlyDictionary<string, string> _options = new Dictionary<string, string>();

    /// <summary>What stood on the command line and was no option, in its order.</summary>
    public static IReadOnlyList<string> Arguments { get; private set; } = [];

    /// <summary>What stood after an option of that name, "true" for a plain switch; empty when it was not given.</summary>
    public static string Option(string name) => _options.GetValueOrDefault(name, "");

    /// <summary>
    /// Runs once before the program ends, whichever way it is closed.
    /// Who came last is told first, while all that he builds on is still there.
    /// </summary>
    public static event Action Quitting { add => _quitting.Add(value); remove => _quitting.Remove(value); }

    /// <summary>Runs early in each frame: what came in from outside is handed over here.</summary>
    public static event Action Deliveries { add => _deliveries.Add(value); remove => _deliveries.Remove(value); }

    /// <summary>Ends the program after this frame.</summary>
    public static void Quit() => IsQuitting = true;

    /// <summary>Opens links for the player; tests put themselves in its place.</summary>
    public static Action<Uri> Browser { get; set; } = OpenBySystem;

    private static void OpenBySystem(Uri link) =>
        Process.Start(new ProcessStartInfo(link.AbsoluteUri) { UseShellExecute = true })?.Dispose();

    /// <summary>Opens an address in the system's browser, or a letter in its mail program.</summary>
    /// <returns>Whether that was possible.</returns>
    public static bool OpenLink(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var link) || !IsOfWebOrMail(link))
        {
            Log.Error($"\"{address}\" is no address of the web or of mail, so it is not opened.");
            return false;
        }
        try
        {
            Browser(link.Scheme == Uri.UriSchemeMailto ? Letter(link) : link);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"No program opens {link.AbsoluteUri}: {error.Message}");
            return false;
        }
    }

    private static bool IsOfWebOrMail(Uri link) =>
        link.Scheme == Uri.UriSchemeHttp || link.Scheme == Uri.UriSchemeHttps || link.Scheme == Uri.UriSchemeMailto;

    /// <summary>Only its address, subject and text: a link of somebody else's could attach the player's files.</summary>
    private static Uri Letter(Uri link)
    {
        var fields = link.Query.TrimStart('?').Split('&').Where(static field => IsNamed(field, "subject") || IsNamed(field, "body"));
        return new(link.GetLeftPart(UriPartial.Path) + '?' + string.Join('&', fields));

        static bool IsNamed(string field, string name) => field.StartsWith(name + '=', StringComparison.OrdinalIgnoreCase);
    }

    internal static bool IsQuitting { get; private set; }

    internal static void Deliver() => _deliveries.Call();
    internal static void TellQuitting() => _quitting.Call(isLastFirst: true);

    internal static void Reset(GameOptions options)
    {
        Arguments = options.Arguments;
        _options = options.Options;
        IsQuitting = false;
        Browser = OpenBySystem;
        _quitting.Clear();
        _deliveries.Clear();
    }

    /// <summary>Calls each of its members, also when one of them fails, and makes no garbage by it.</summary>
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
