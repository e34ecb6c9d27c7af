namespace Fenwaith.Server;

/// <summary>Who has sent a request.</summary>
/// <param name="Account">The sender's account, or null if the endpoint doesn't identify its senders.</param>
/// <param name="Cipher">Decrypts what the sender's device has sent. Null in the same case.</param>
/// <param name="Device">The name that the device has sent; see <see cref="Endpoints.DeviceHeader"/>.</param>
internal readonly record struct RequestSender(
    IPAddress Address, Account? Account = null, Cipher? Cipher = null, string Device = "");

/// <summary>A request that the server has received. Its fields are decrypted and checked when first needed.</summary>
/// <remarks>
/// Fields that must be there are read with <c>request["name"]</c> and <see cref="GetInteger"/>, and optional ones with
/// <see cref="FindValue(string)"/>. <see cref="GetSanitizedValue"/> is for what players have typed and others will
/// read.
/// </remarks>
public sealed class EndpointRequest
{
    private const int MaxLineLength = 300;

    private readonly Form _form;
    private readonly RequestSender _sender;
    private readonly Dictionary<string, string?> _values = [];

    internal EndpointRequest(Endpoint endpoint, Form form, RequestSender sender)
    {
        Endpoint = endpoint;
        _form = form;
        _sender = sender;
    }

    public Endpoint Endpoint { get; }

    public EndpointReply Refusal => EndpointReply.CreateRefusal(Endpoint); // for senders who aren't allowed to do this

    /// <summary>The account that sent the request. Throws if the endpoint doesn't identify its senders.</summary>
    public Account Sender => _sender.Account ?? throw CreateAnonymousException();
    public long? SenderId => _sender.Account?.Id; // null if the endpoint doesn't identify senders
    public string Device => _sender.Device; // a random name; see Endpoints.DeviceHeader

    /// <summary>Decrypts what the sender's device has sent, and encrypts replies for it.</summary>
    public Cipher Cipher => _sender.Cipher ?? throw CreateAnonymousException();

    public IPAddress SenderAddress => _sender.Address;
    public bool IsLocal => IPAddress.IsLoopback(SenderAddress); // whether it comes from the server's own machine

    /// <summary>Whether all required fields are valid. Other requests don't reach a handler.</summary>
    internal bool IsValid =>
        Endpoint.Fields.All(endpointField => endpointField.IsOptional || FindValue(endpointField) != null);

    /// <summary>A field's value, decrypted if necessary.</summary>
    /// <exception cref="InvalidFieldException">Thrown if the field is missing or invalid.</exception>
    public string this[string name] => FindValue(name) ?? throw new InvalidFieldException(name);

    /// <summary>A field's value, or null if it is missing or invalid.</summary>
    public string? FindValue(string name) => FindValue(Endpoint.GetField(name));

    /// <summary>Returns a field's value as it was sent, without decrypting it.</summary>
    public string? GetRawValue(string name) => _form.GetText(name);

    public int GetInteger(string name) => int.Parse(this[name], NumberStyles.Integer, CultureInfo.InvariantCulture);

    /// <summary>Returns a value for the database: a Boolean as 1 or 0, a string as one line.</summary>
    public string GetSanitizedValue(string name) => Endpoint.GetField(name).Kind switch
    {
        FieldKind.Bool => bool.Parse(this[name]) ? "1" : "0",
        FieldKind.String => ToSingleLine(this[name]),
        _ => this[name].Trim(),
    };

    /// <summary>Turns a string into one line of limited length, without control characters and separators.</summary>
    public static string ToSingleLine(string text)
    {
        var characters = text.EnumerateRunes().Where(static character => !Rune.IsControl(character)).Take(MaxLineLength);
        return Records.CleanText(string.Concat(characters));
    }

    private string? FindValue(EndpointField field)
    {
        if (_values.TryGetValue(field.Name, out var value)) return value;
        if (_form.TryGetValue(field.Name, out var rawValue))
            value = field.DecodeValidValue(rawValue, field.IsEncrypted ? Cipher : null);
        return _values[field.Name] = value;
    }

    private InvalidOperationException CreateAnonymousException() =>
        new($"{Endpoint.FileName} doesn't identify its sender.");
}

/// <summary>Thrown for a request that the game would never send. Its sender is refused.</summary>
public sealed class InvalidFieldException(string field) : Exception($"Field \"{field}\" is missing or damaged.");
