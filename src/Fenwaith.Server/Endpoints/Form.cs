using System.Buffers;
using Microsoft.AspNetCore.Http;

namespace Fenwaith.Server;

/// <summary>
/// The names and values that the game sends with a request, such as "nick=Anna&amp;text=Hello". They stay in the buffer
/// in which they arrived, because copying a long profile takes about as much time as saving it.
/// </summary>
internal sealed class Form
{
    private const int MaxFields = 64;

    /// <summary>Maximum length of a form. Only a profile can be longer, and only from an identified sender.</summary>
    public const int MaxBytes = 48 * 1024;
    private const string FormContentType = "application/x-www-form-urlencoded";

    private readonly byte[] _bytes;
    private readonly List<(Range Name, Range Value)> _fields = [];

    /// <exception cref="InvalidDataException">Thrown if the form contains a null character, which not every database
    /// can store.</exception>
    private Form(byte[] bytes)
    {
        _bytes = bytes;
        ParseFields();
    }

    /// <summary>Whether only the beginning was read. The fields that identify the sender always come first.</summary>
    public bool IsTruncated { get; private init; }

    /// <summary>Reads a request's form. If the request contains something else, the result has no fields.</summary>
    /// <param name="maxBytes">Maximum number of bytes to read. If the form is longer, the result contains only its
    /// beginning, and the form can be read again.</param>
    public static async Task<Form> Read(HttpRequest request, int maxBytes)
    {
        if (HttpMethods.IsGet(request.Method))
            return new(Encoding.UTF8.GetBytes(request.QueryString.Value?.TrimStart('?') ?? ""));
        if (request.ContentType?.StartsWith(FormContentType, StringComparison.OrdinalIgnoreCase) != true) return new([]);

        var body = request.BodyReader;
        while (true)
        {
            var result = await body.ReadAsync();
            if (result.Buffer.Length > maxBytes)
            {
                var beginning = result.Buffer.Slice(0, maxBytes).ToArray();
                body.AdvanceTo(result.Buffer.Start); // consumes nothing, so that the form can be read again
                return new(beginning) { IsTruncated = true };
            }
            if (result.IsCompleted)
            {
                // The server can't reply until the request has been consumed.
                try { return new(result.Buffer.ToArray()); }
                finally { body.AdvanceTo(result.Buffer.End); }
            }
            body.AdvanceTo(result.Buffer.Start, result.Buffer.End); // keeps what has arrived, and waits for more
        }
    }

    /// <summary>Finds the value of a field. If several fields have this name, the first one counts.</summary>
    public bool TryGetValue(string name, out ReadOnlySpan<byte> value)
    {
        foreach (var field in _fields)
        {
            if (!Ascii.Equals(_bytes.AsSpan(field.Name), name)) continue;
            value = _bytes.AsSpan(field.Value);
            return true;
        }
        value = default;
        return false;
    }

    public string? GetText(string name) => TryGetValue(name, out var value) ? Encoding.UTF8.GetString(value) : null;

    /// <summary>Splits the form into its fields, and decodes them in place.</summary>
    private void ParseFields()
    {
        var fieldStart = 0;
        while (fieldStart < _bytes.Length && _fields.Count < MaxFields)
        {
            var fieldLength = _bytes.AsSpan(fieldStart).IndexOf((byte)'&');
            var fieldEnd = fieldLength < 0 ? _bytes.Length : fieldStart + fieldLength;
            var nameLength = _bytes.AsSpan(fieldStart, fieldEnd - fieldStart).IndexOf((byte)'=');
            if (nameLength > 0) // ignores fields without a name
            {
                var nameEnd = fieldStart + nameLength;
                _fields.Add((Decode(fieldStart, nameEnd), Decode(nameEnd + 1, fieldEnd)));
            }
            fieldStart = fieldEnd + 1;
        }
    }

    /// <summary>Decodes a name or value in place: no escape is shorter than its character.</summary>
    private Range Decode(int start, int end)
    {
        var encoded = _bytes.AsSpan(start, end - start); // what is still to be decoded
        var decoded = encoded; // the same bytes, which are overwritten from the beginning
        var decodedLength = 0;
        while (true)
        {
            var escapeIndex = encoded.IndexOfAny((byte)'%', (byte)'+');
            var unescapedPart = escapeIndex < 0 ? encoded : encoded[..escapeIndex];
            unescapedPart.CopyTo(decoded[decodedLength..]);
            decodedLength += unescapedPart.Length;
            if (escapeIndex < 0) break;
            encoded = encoded[escapeIndex..];
            var escapeLength = DecodeEscape(encoded, out var character);
            decoded[decodedLength] = character;
            decodedLength++;
            encoded = encoded[escapeLength..];
        }
        if (decoded[..decodedLength].Contains((byte)0))
            throw new InvalidDataException("The form contains a null character.");
        return start..(start + decodedLength);
    }

    /// <summary>
    /// Decodes the escape at the beginning: "+" or "%20" for a space. A "%" without two digits stands for itself.
    /// </summary>
    /// <returns>The length of the escape.</returns>
    private static int DecodeEscape(ReadOnlySpan<byte> encoded, out byte character)
    {
        var mayHaveDigits = encoded[0] == '%' && encoded.Length > 2;
        if (mayHaveDigits && byte.TryParse(
            encoded[1..3], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out character))
        {
            return 3;
        }
        character = encoded[0] == '+' ? (byte)' ' : encoded[0];
        return 1;
    }
}
