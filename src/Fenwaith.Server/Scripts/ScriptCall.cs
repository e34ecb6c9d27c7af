using System.Net;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>A request that has arrived: who sent it and what its fields say.</summary>
public sealed class ScriptCall
{
    private const int LongestLine = 300;

    private readonly Form _form;
    private readonly Limits _limits;
    private readonly Cipher? _cipher;
    private readonly Account? _sender;
    private readonly Dictionary<string, string?> _read = [];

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

    /// <summary>Who has proved to be the owner of an account. Only scripts with a refusal know him.</summary>
    public Account Sender => _sender ?? throw new InvalidOperationException($"{Script.File} asks for no proof.");

    /// <summary>Nobody, when the script asks for no proof.</summary>
    public long? SenderId => _sender?.Id;

    /// <summary>What the sender's device calls itself since it has last compared profiles.</summary>
    public string Device { get; }

    /// <summary>Made of his machine's secret: it reads what he has enciphered, and writes what he alone can read.</summary>
    public Cipher Cipher => _cipher ?? throw new InvalidOperationException($"{Script.File} asks for no proof.");

    /// <summary>The sender's address.</summary>
    public IPAddress From { get; init; } = IPAddress.None;

    /// <summary>The sender is on this machine.</summary>
    public bool IsFromHere => IPAddress.IsLoopback(From);

    /// <summary>A field as the player meant it.</summary>
    /// <exception cref="BadFieldException">It is missing, or something else than the field holds.</exception>
    public string this[string name] => Find(name) ?? throw new BadFieldException(name);

    /// <summary>The same, or nothing when it was not sent or is damaged.</summary>
    public string? Find(string name) => Find(Script.Fields.First(field => field.Name == name));

    private string? Find(ScriptField field)
    {
        if (_read.TryGetValue(field.Name, out var value)) return value;
        if (_form.Has(field.Name, out var sent)) value = field.Read(sent, field.IsEnciphered ? Cipher : null);
        return _read[field.Name] = value;
    }

    /// <summary>A field as it travelled.</summary>
    public string? Raw(string name) => _form.Text(name);

    public int Whole(string name) => int.Parse(this[name], NumberStyles.Integer, CultureInfo.InvariantCulture);

    /// <summary>
    /// A field as it is kept: a switch as 1 or 0, and a text as one line of limited length, without anything that separates texts.
    /// </summary>
    public string Kept(string name) => Script.Fields.First(field => field.Name == name).Kind switch
    {
        FieldKind.Switch => bool.Parse(this[name]) ? "1" : "0",
        FieldKind.Text => Line(this[name]),
        _ => this[name].Trim(),
    };

    /// <summary>One line of limited length, without anything that separates texts.</summary>
    public static string Line(string text)
    {
        var shown = text.EnumerateRunes().Where(static letter => !Rune.IsControl(letter)).Take(LongestLine);
        return Records.Clean(string.Concat(shown));
    }

    /// <summary>Whether each field is what it should be, so that a damaged form never counts in part.</summary>
    internal bool IsWhole => Script.Fields.All(one => one.IsOptional || Find(one) != null);

    /// <summary>
    /// Decides by what the sender is and has at that moment: others may have been answered since he was believed,
    /// and his sign-in may have ended.
    /// </summary>
    public Task<ScriptReply> Write(Database database, Func<Transaction, Account, Task<ScriptReply>> write) =>
        _limits.LineUp(Sender, From, () => database.Write(transaction => Decide(transaction, write)));

    /// <summary>The same for what concerns others too; see <see cref="Transaction.TakeTurn"/>.</summary>
    public Task<ScriptReply> WriteInTurn(Database database, Func<Transaction, Account, Task<ScriptReply>> write) =>
        _limits.LineUp(Sender, From, () => database.Write(async transaction =>
        {
            await transaction.TakeTurn();
            return await Decide(transaction, write);
        }));

    private async Task<ScriptReply> Decide(Transaction transaction, Func<Transaction, Account, Task<ScriptReply>> write)
    {
        var sender = await Accounts.Again(transaction, Sender);
        return sender != null && sender.Login == Sender.Login ? await write(transaction, sender) : Refuse(Script);
    }

    /// <summary>For whoever may not do this.</summary>
    public static ScriptReply Refuse(Script script) => new(script.Refusal.Status, script.Refusal.Text);
}

/// <summary>A form that no game would send. It is refused like a wrong login.</summary>
public sealed class BadFieldException(string field) : Exception($"Field \"{field}\" is missing or damaged.");

/// <summary>What goes back to the game.</summary>
public readonly record struct ScriptReply(int Status, string Text)
{
    /// <summary>Nobody has looked at it: the game may send it again after a while.</summary>
    public static readonly ScriptReply TooOften = new(429, "");

    public static implicit operator ScriptReply(string text) => new(200, text);
}
