using System.Buffers;
using System.IO;
using System.Text;
using System.Threading.Tasks;
using Microsoft.AspNetCore.Http;

namespace Fenwaith.Server;

/// <summary>The form fields of a request, as bytes, because copying a long profile takes about as much time as saving it.</summary>
internal sealed class Form
{
    private const int MaxFields = 64;

    /// <summary>Maximum length of a form in bytes. Only a profile can be longer, and only from an identified sender.</summary>
    public const int MaxBytes = 48 * 1024;
    private const string FormContentType = "application/x-www-form-urlencoded";

    private readonly byte[] _bytes;
    private readonly List<(Range Name, Range Value)> _fields = [];

    /// <exception cref="InvalidDataException">Thrown if the form contains a null character, which not every database can store.</exception>
    private Form(byte[] bytes)
    {
        _bytes = bytes;
        for (var fieldStart = 0; fieldStart < bytes.Length && _fields.Count < MaxFields;)
        {
            var length = bytes.AsSpan(fieldStart).IndexOf((byte)'&');
            var fieldEnd = length < 0 ? bytes.Length : fieldStart + length;
            var equalsIndex = fieldStart + bytes.AsSpan(fieldStart, fieldEnd - fieldStart).IndexOf((byte)'=');
            if (equalsIndex > fieldStart) _fields.Add((Decode(fieldStart, equalsIndex), Decode(equalsIndex + 1, fieldEnd)));
            fieldStart = fieldEnd + 1;
        }
    }

    /// <summary>Whether only the beginning of the form was read. The fields that identify the sender always come first.</summary>
    public bool IsTruncated { get; private init; }

    /// <summary>Reads the form of a request. If the request contains something else, the result has no fields.</summary>
    /// <param name="maxBytes">Maximum number of bytes to read. If the form is longer, the result contains only its beginning, and the form
    /// can be read again.</param>
    public static async Task<Form> Read(HttpRequest request, int maxBytes)
    {
        if (HttpMethods.IsGet(request.Method)) return new(Encoding.UTF8.GetBytes(request.QueryString.Value?.TrimStart('?') ?? ""));
        if (request.ContentType?.StartsWith(FormContentType, StringComparison.OrdinalIgnoreCase) != true) return new([]);
        var body = request.BodyReader;
        while (true)
        {
            var result = await body.ReadAsync();
            if (result.Buffer.Length > maxBytes)
            {
                var beginning = result.Buffer.Slice(0, maxBytes).ToArray();
                body.AdvanceTo(result.Buffer.Start);
                return new(beginning) { IsTruncated = true };
            }
            if (result.IsCompleted)
            {
                try { return new(result.Buffer.ToArray()); }
                finally { body.AdvanceTo(result.Buffer.End); } // the server can't reply until the request has been consumed
            }
            body.AdvanceTo(result.Buffer.Start, result.Buffer.End);
        }
    }

    /// <summary>Finds the value of a field. If several fields have this name, the first one counts.</summary>
    public bool TryGetValue(string name, out ReadOnlySpan<byte> value)
    {
        foreach (var field in _fields)
        {
            value = _bytes.AsSpan(field.Value);
            if (Ascii.Equals(_bytes.AsSpan(field.Name), name)) return true;
        }
        value = default;
        return false;
    }

    public string? GetText(string name) => TryGetValue(name, out var value) ? Encoding.UTF8.GetString(value) : null;

    /// <summary>Decodes a URL-encoded name or value in place. The result is never longer.</summary>
    /// <returns>The range of bytes that contains the decoded text.</returns>
    private Range Decode(int start, int end)
    {
        var encoded = _bytes.AsSpan(start, end - start);
        var decoded = encoded;
        var decodedLength = 0;
        while (true)
        {
            var escapeIndex = encoded.IndexOfAny((byte)'%', (byte)'+');
            var unescapedPart = escapeIndex < 0 ? encoded : encoded[..escapeIndex];
            unescapedPart.CopyTo(decoded[decodedLength..]);
            decodedLength += unescapedPart.Length;
            if (escapeIndex < 0) break;
            encoded = encoded[escapeIndex..];
            var characterCode = encoded[0] == '%' && encoded.Length > 2 ? ParseHexDigit(encoded[1]) << 4 | ParseHexDigit(encoded[2]) : -1;
            if (characterCode >= 0) decoded[decodedLength++] = (byte)characterCode;
            else decoded[decodedLength++] = encoded[0] == '+' ? (byte)' ' : encoded[0];
            encoded = encoded[(characterCode >= 0 ? 3 : 1)..];
        }
        if (decoded[..decodedLength].Contains((byte)0)) throw new InvalidDataException("The form contains a null character.");
        return start..(start + decodedLength);
    }

    /// <returns>The value of the digit, or -1 if the character isn't a hexadecimal digit.</returns>
    private static int ParseHexDigit(byte character)
    {
        if (!char.IsAsciiHexDigit((char)character)) return -1;
        return character <= '9' ? character - '0' : (character | 0x20) - 'a' + 10;
    }
}
