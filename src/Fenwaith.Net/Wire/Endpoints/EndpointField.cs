using System.Text;

namespace Fenwaith.Net;

public enum FieldKind { Text, Integer, Number, Boolean }

/// <summary>
/// A field of a request's form. It is written as "*name:kind?", where the star means encrypted and the question mark means optional. A
/// field without a kind is a string.
/// </summary>
public sealed record EndpointField(string Name, FieldKind Kind, bool IsEncrypted, bool IsOptional)
{
    internal static EndpointField Parse(string text)
    {
        var parts = text.Trim('*', '?').Split(':');
        var kind = parts switch
        {
            [_, "int"] => FieldKind.Integer,
            [_, "real"] => FieldKind.Number,
            [_, "bool"] => FieldKind.Boolean,
            [_, _] => throw new FormatException($"\"{text}\" has an unknown field type."),
            _ => FieldKind.Text,
        };
        return new(parts[0], kind, text.StartsWith('*'), text.EndsWith('?'));
    }

    /// <summary>Returns the value in the form in which it is sent, encrypted if necessary.</summary>
    public string Encode(string value, Cipher cipher) => IsEncrypted ? cipher.Encrypt(value) : value;

    /// <param name="receivedValue">The received value in UTF-8.</param>
    /// <param name="cipher">The cipher of the sender's device; not needed for an unencrypted field.</param>
    /// <returns>The value, or null when it doesn't fit the field's kind.</returns>
    public string? Decode(ReadOnlySpan<byte> receivedValue, Cipher? cipher)
    {
        var value = IsEncrypted ? cipher?.Decrypt(receivedValue) : Encoding.UTF8.GetString(receivedValue);
        var isValid = Kind switch
        {
            FieldKind.Integer => int.TryParse(value, NumberStyles.Integer, CultureInfo.InvariantCulture, out _),
            FieldKind.Number => float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
                && float.IsFinite(number),
            FieldKind.Boolean => bool.TryParse(value, out _),
            _ => value != null,
        };
        return isValid ? value : null;
    }
}
