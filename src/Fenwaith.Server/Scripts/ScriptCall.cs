using System.Net;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>A received request, with its sender and its fields.</summary>
public sealed class ScriptCall
{
    private const int LongestLine = 300;

    private readonly Form _form;
    private readonly Limits _limits;
    private readonly Cipher? _cipher;
    private readonly Account? _sender;
    private readonly Dictionary<string, string?> _values = [];

    internal ScriptCall(Script script, Form form, Limits limits, Account? sender, Cipher? cipher, string device = "")
    {
        Script = script;
        _form = form;
        _limits = limits;
        _sender = sender;
        _cipher = cipher;
        Device = device;
    }

    public Script Script { get; }

    /// <summary>
    /// The account that the sender has proved to own. Scripts with <see cref="Refusal.None"/> don't identify their sender.
    /// </summary>
    public Account Sender => _sender ?? throw new InvalidOperationException($"{Script.File} doesn't identify its sender.");

    /// <summary>Null if the script doesn't identify its sender.</summary>
    public long? SenderId => _sender?.Id;

    /// <summary>The random name that the sender's device has had since it last compared profiles.</summary>
    public string Device { get; }

    /// <summary>
    /// Uses the secret of the sender's device: it decrypts what the device has sent, and encrypts what only the device can read.
    /// </summary>
    public Cipher Cipher => _cipher ?? throw new InvalidOperationException($"{Script.File} doesn't identify its sender.");

    /// <summary>The sender's address.</summary>
    public IPAddress From { get; init; } = IPAddress.None;

    /// <summary>Whether the sender is on this machine.</summary>
    public bool IsLocal => IPAddress.IsLoopback(From);

    /// <summary>A field's value, decrypted if necessary.</summary>
    /// <exception cref="BadFieldException">The field is missing or invalid.</exception>
    public string this[string name] => Find(name) ?? throw new BadFieldException(name);

    /// <summary>A field's value, or null if it is missing or invalid.</summary>
    public string? Find(string name) => Find(Script.Fields.First(field => field.Name == name));

    private string? Find(ScriptField field)
    {
        if (_values.TryGetValue(field.Name, out var value)) return value;
        if (_form.TryGet(field.Name, out var sent)) value = field.Read(sent, field.IsEnciphered ? Cipher : null);
        return _values[field.Name] = value;
    }

    /// <summary>A field as it was sent, without decrypting it.</summary>
    public string? Raw(string name) => _form.Text(name);

    public int Whole(string name) => int.Parse(this[name], NumberStyles.Integer, CultureInfo.InvariantCulture);

    /// <summary>A field as it is stored: a switch as 1 or 0, and a text as one line of limited length without any separators.</summary>
    public string Sanitized(string name) => Script.Fields.First(field => field.Name == name).Kind switch
    {
        FieldKind.Switch => bool.Parse(this[name]) ? "1" : "0",
        FieldKind.Text => Line(this[name]),
        _ => this[name].Trim(),
    };

    /// <summary>Reduces a text to one line of limited length without any separators.</summary>
    public static string Line(string text)
    {
        var shown = text.EnumerateRunes().Where(static letter => !Rune.IsControl(letter)).Take(LongestLine);
        return Records.Clean(string.Concat(shown));
    }

    /// <summary>Whether all required fields are valid, so that a damaged form never takes effect in part.</summary>
    internal bool IsValid => Script.Fields.All(one => one.IsOptional || Find(one) != null);

    /// <summary>
    /// Makes a change for the sender. Their account is read again first, because other requests may have changed it since the sender was
    /// identified, and the sign-in may have ended.
    /// </summary>
    public Task<ScriptReply> Write(Database database, Func<Transaction, Account, Task<ScriptReply>> write) =>
        _limits.RunQueued(Sender, From, () => database.Write(transaction => Decide(transaction, write)));

    /// <summary>Makes a change for the sender that concerns others too; see <see cref="Transaction.LockGlobally"/>.</summary>
    public Task<ScriptReply> WriteLocked(Database database, Func<Transaction, Account, Task<ScriptReply>> write) =>
        _limits.RunQueued(Sender, From, () => database.Write(async transaction =>
        {
            await transaction.LockGlobally();
            return await Decide(transaction, write);
        }));

    private async Task<ScriptReply> Decide(Transaction transaction, Func<Transaction, Account, Task<ScriptReply>> write)
    {
        var sender = await Accounts.Reload(transaction, Sender);
        return sender != null && sender.Login == Sender.Login ? await write(transaction, sender) : Refuse(Script);
    }

    /// <summary>The reply to a sender who may not do this.</summary>
    public static ScriptReply Refuse(Script script) => new(script.Refusal.Status, script.Refusal.Text);
}

/// <summary>Thrown for a form that no game would send. The request is refused like a wrong login.</summary>
public sealed class BadFieldException(string field) : Exception($"Field \"{field}\" is missing or damaged.");

/// <summary>The reply that is sent to the game.</summary>
public readonly record struct ScriptReply(int Status, string Text)
{
    /// <summary>The request wasn't handled, and the game may send it again after a while.</summary>
    public static readonly ScriptReply TooOften = new(429, "");

    public static implicit operator ScriptReply(string text) => new(200, text);
}
