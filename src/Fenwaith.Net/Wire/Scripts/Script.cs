namespace Fenwaith.Net;

/// <summary>What the client takes a reply for.</summary>
public enum ReplyKind
{
    /// <summary>Logged at most.</summary>
    Unread,

    /// <summary>One of the script's words, or a text that begins with one. Another means no.</summary>
    Word,

    /// <summary>A text, a date or a number.</summary>
    Text,

    /// <summary>Fields of one record.</summary>
    Record,

    /// <summary>Records, each closed by its separator.</summary>
    List,

    /// <summary>An object whose members are texts.</summary>
    Json,

    /// <summary>The same, enciphered with the machine's secret.</summary>
    EncipheredJson,

    /// <summary>The number of prices, then one field for each, enciphered with the machine's secret.</summary>
    EncipheredPrices,
}

/// <summary>What somebody gets who is not who he says, or may not do that: whatever harms his game least.</summary>
public sealed class Refusal
{
    /// <summary>The script asks for no login, or is the login.</summary>
    public static readonly Refusal None = new(200, "");

    /// <summary>Any text would do harm or count as success, so it has to look like a failed transfer.</summary>
    public static readonly Refusal Forbidden = new(403, "");

    /// <summary>A failed transfer would be tried again every five seconds.</summary>
    public static readonly Refusal NotNick = new(200, Answers.NotThisNick);

    /// <summary>Any text would be taken for what was asked for.</summary>
    public static readonly Refusal Empty = new(200, "");

    /// <summary>Even no text would be taken for the message that was asked for.</summary>
    public static readonly Refusal EmptyWord = new(200, Answers.NoMessage);

    private Refusal(int status, string text) => (Status, Text) = (status, text);

    public int Status { get; }
    public string Text { get; }
}

/// <summary>One request of the backend: where it goes, what it carries and what comes back.</summary>
/// <param name="File">The last part of its address.</param>
/// <param name="Form">Its fields in the order in which they are sent, each written as <see cref="ScriptField"/> tells.</param>
/// <param name="Words">The replies that mean something, when the reply is a word or may be one.</param>
public sealed record Script(string File, string Form, ReplyKind Reply, Refusal Refusal, params ImmutableArray<string> Words)
{
    /// <summary>Fetched with its fields in the address; all others are posted as a form.</summary>
    public bool IsGet { get; init; }

    /// <summary>Tells somebody that he is banned, so he is listened to all the same.</summary>
    public bool IsForBanned { get; init; }

    public ImmutableArray<ScriptField> Fields { get; } =
        [.. Form.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ScriptField.Parse)];

    /// <summary>It carries a whole profile, which is far longer than all else.</summary>
    public bool HasProfile => Fields.Any(static one => one.Name == "cs");

    /// <summary>
    /// The fields as they travel, in their order. A value that is not given is sent empty,
    /// or not at all when it may be missing.
    /// </summary>
    public IEnumerable<(string Name, string Value)> Write(IReadOnlyDictionary<string, string> values, Cipher cipher)
    {
        if (values.Keys.FirstOrDefault(name => Fields.All(field => field.Name != name)) is { } unknown)
            throw new ArgumentException($"{File} has no field \"{unknown}\".");
        return Fields.Where(field => !field.IsOptional || values.ContainsKey(field.Name))
            .Select(field => (field.Name, field.Write(values.GetValueOrDefault(field.Name, ""), cipher)));
    }

    /// <summary>The field that names the sender.</summary>
    public string? Sender => Fields.FirstOrDefault(static one => one.Name is "nick" or "ni")?.Name;

    /// <summary>The field that proves who sends: his nick, or a word that both ends know, enciphered with his machine's secret.</summary>
    public ScriptField? Proof => Fields.FirstOrDefault(static one => one.Name is "nickcr" or "nickcrypt" or "nicr" or "crc");

    /// <summary>What is in that field when the sender tells the truth.</summary>
    public string ProofOf(string nick) => Proof?.Name == "crc" ? Scripts.Mark : nick;
}
