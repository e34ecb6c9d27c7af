namespace Fenwaith.Net;

/// <summary>A request to the backend: its address, its fields and its reply. By default, it's a POST request.</summary>
public sealed record Endpoint(string FileName, params ImmutableArray<EndpointField> Fields)
{
    public ReplyKind Reply { get; init; } = ReplyKind.Ignored;

    /// <summary>The known replies, if the reply is a fixed word or begins with one.</summary>
    public ImmutableArray<string> KnownReplies { get; init; } = [];

    /// <summary>The reply to a wrong login. Requests that don't prove who the sender is are never refused.</summary>
    public Refusal Refusal { get; init; } =
        Fields.Any(static field => field.IsProof) ? Refusal.WrongSenderReply : Refusal.None;

    /// <summary>Whether the server only handles the request if it knows who has sent it.</summary>
    public bool NeedsSender => Refusal != Refusal.None;

    /// <summary>Whether this is a GET request, with the fields in its address, instead of a POST request.</summary>
    public bool IsGetRequest { get; init; }

    /// <summary>Whether banned players may send the request, because its reply tells them about the ban.</summary>
    public bool IsAllowedWhenBanned { get; init; }

    /// <summary>Whether the request contains a whole profile, which is far longer than anything else.</summary>
    public bool HasProfile => FindField(FieldRole.Profile) != null;

    /// <summary>The name of the field with the sender's nick.</summary>
    public string? SenderFieldName => FindField(FieldRole.Sender)?.Name;

    /// <summary>The field that proves who the sender is.</summary>
    public EndpointField? ProofField => FindField(FieldRole.NickProof) ?? FindField(FieldRole.TextProof);

    /// <summary>The fields as they are sent. Missing values are empty, or left out if they are optional.</summary>
    public IEnumerable<(string Name, string Value)> EncodeFields(
        IReadOnlyDictionary<string, string> values, Cipher cipher)
    {
        foreach (var name in values.Keys) GetField(name); // only for the exception, if there is no such field
        return Fields.Where(field => !field.IsOptional || values.ContainsKey(field.Name))
            .Select(field => (field.Name, field.Encode(values.GetValueOrDefault(field.Name, ""), cipher)));
    }

    /// <exception cref="ArgumentException">Thrown if the request has no such field.</exception>
    public EndpointField GetField(string name) =>
        Fields.FirstOrDefault(field => field.Name == name)
        ?? throw new ArgumentException($"{FileName} has no field \"{name}\".");

    /// <summary>Returns the text that proves that the request comes from this player.</summary>
    public string GetExpectedProof(string nick) => ProofField?.Role == FieldRole.TextProof ? Endpoints.ProofText : nick;

    private EndpointField? FindField(FieldRole role) => Fields.FirstOrDefault(field => field.Role == role);
}

/// <summary>How the server refuses a request with a wrong login, so that the client doesn't misread it.</summary>
public sealed class Refusal
{
    /// <summary>No refusal: anybody may send the request, for example to log in.</summary>
    public static readonly Refusal None = new(200, "");

    /// <summary>An HTTP error, for requests where the client could mistake any text for a success.</summary>
    public static readonly Refusal HttpError = new(403, "");

    /// <summary>A normal reply, for requests that the client would keep repeating after an HTTP error.</summary>
    public static readonly Refusal WrongSenderReply = new(200, Replies.WrongSender);

    /// <summary>An empty reply, for requests where the client would mistake any text for the requested data.</summary>
    public static readonly Refusal EmptyReply = new(200, "");

    /// <summary>The reply "no message", where the client would mistake an empty reply for a message.</summary>
    public static readonly Refusal NoMessageReply = new(200, Replies.NoMessage);

    private Refusal(int status, string text) => (Status, Text) = (status, text);

    public int Status { get; }
    public string Text { get; }
}

/// <summary>How the client reads a reply.</summary>
public enum ReplyKind
{
    Ignored, // or only written to the log
    Word, // one of the endpoint's known replies, or a text that begins with one. Any other reply means no.
    Text, // a string, a date or a number
    Record, // a single record, made of fields
    List, // records, each followed by a separator
    Json, // a JSON object whose values are all strings
    EncryptedJson, // a JSON object that is encrypted with the device's secret
    EncryptedPrices, // the number of prices and a field for each price, encrypted with the device's secret
}
