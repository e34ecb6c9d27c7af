namespace Fenwaith.Net;

/// <summary>The type of a field's value.</summary>
public enum FieldKind { String, Int, Real, Bool }

/// <summary>What the server needs a field for. A proof is encrypted with the device's secret, so nobody else can have sent it.</summary>
public enum FieldRole
{
    None,
    Sender, // contains the sender's nick
    NickProof, // proves who the sender is, and contains their encrypted nick
    TextProof, // proves who the sender is, and contains Endpoints.ProofText, encrypted
    Profile, // contains a whole profile, which is far longer than anything else
}

/// <summary>A field of a request's form. Encrypted values can only be read by the server.</summary>
public sealed record EndpointField(
    string Name, FieldKind Kind, bool IsEncrypted = false, bool IsOptional = false, FieldRole Role = FieldRole.None)
{
    public static EndpointField String(string name) => new(name, FieldKind.String);
    public static EndpointField Int(string name) => new(name, FieldKind.Int);
    public static EndpointField Real(string name) => new(name, FieldKind.Real);
    public static EndpointField Bool(string name) => new(name, FieldKind.Bool);
    public static EndpointField EncryptedString(string name) => new(name, FieldKind.String, IsEncrypted: true);
    public static EndpointField EncryptedInt(string name) => new(name, FieldKind.Int, IsEncrypted: true);
    public static EndpointField EncryptedReal(string name) => new(name, FieldKind.Real, IsEncrypted: true);
    public static EndpointField EncryptedBool(string name) => new(name, FieldKind.Bool, IsEncrypted: true);
    public static EndpointField Optional(EndpointField field) => field with { IsOptional = true };

    public static EndpointField Sender(string name) => String(name) with { Role = FieldRole.Sender };
    public static EndpointField NickProof(string name) => EncryptedString(name) with { Role = FieldRole.NickProof };
    public static EndpointField TextProof(string name) => EncryptedString(name) with { Role = FieldRole.TextProof };
    public static EndpointField Profile(string name) => EncryptedString(name) with { Role = FieldRole.Profile };

    internal bool IsProof => Role is FieldRole.NickProof or FieldRole.TextProof;

    /// <summary>Returns the value in the form in which it is sent, encrypted if necessary.</summary>
    public string Encode(string value, Cipher cipher) => IsEncrypted ? cipher.Encrypt(value) : value;

    /// <summary>Decrypts a received value if necessary, and checks that it fits the field's kind.</summary>
    /// <param name="cipher">The cipher of the sender's device; not needed for an unencrypted field.</param>
    /// <returns>The value as text, or null if it isn't valid.</returns>
    public string? DecodeValidValue(ReadOnlySpan<byte> receivedValue, Cipher? cipher)
    {
        var value = IsEncrypted ? cipher?.Decrypt(receivedValue) : Encoding.UTF8.GetString(receivedValue);
        var isValid = Kind switch
        {
            FieldKind.Int => int.TryParse(value, NumberStyles.Integer, CultureInfo.InvariantCulture, out _),
            FieldKind.Real => float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
                && float.IsFinite(number),
            FieldKind.Bool => bool.TryParse(value, out _),
            _ => value != null,
        };
        return isValid ? value : null;
    }
}
