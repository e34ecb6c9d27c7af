using System.Buffers;
using System.IO;
using System.Text;
using System.Threading.Tasks;
using Microsoft.AspNetCore.Http;

namespace Fenwaith.Server;

/// <summary>
/// The form fields of a request. They are stored as bytes and only converted to strings when needed, because players' profiles are long,
/// and copying one takes about as much time as saving it.
/// </summary>
internal sealed class Form
{
    private const int MaxFields = 64;

    /// <summary>
    /// Maximum length of a form in bytes. Only a form with a player's profile can be longer, and only if its sender is identified.
    /// </summary>
    public const int MaxBytes = 48 * 1024;
    private const string ContentType = "application/x-www-form-urlencoded";

    private readonly byte[] _bytes;
    private readonly List<(Range Name, Range Value)> _fields = [];

    /// <exception cref="InvalidDataException">The form contains a null character, which the game never sends and not every database can
    /// store.</exception>
    private Form(byte[] sent)
    {
        _bytes = sent;
        for (var start = 0; start < sent.Length && _fields.Count < MaxFields;)
        {
            var length = sent.AsSpan(start).IndexOf((byte)'&');
            var end = length < 0 ? sent.Length : start + length;
            var sign = start + sent.AsSpan(start, end - start).IndexOf((byte)'=');
            if (sign > start) _fields.Add((Decode(start, sign), Decode(sign + 1, end)));
            start = end + 1;
        }
    }

    /// <summary>
    /// Whether only the beginning of the form was read, because it was too long. The beginning contains the fields that identify the
    /// sender, because the game sends them first.
    /// </summary>
    public bool IsTruncated { get; private init; }

    /// <summary>Reads the form of a request. If the request contains something else, the result has no fields.</summary>
    /// <param name="most">Maximum number of bytes to read. If the form is longer, the result contains only its beginning, and the form
    /// can be read again.</param>
    public static async Task<Form> Read(HttpRequest request, int most)
    {
        if (HttpMethods.IsGet(request.Method)) return new(Encoding.UTF8.GetBytes(request.QueryString.Value?.TrimStart('?') ?? ""));
        if (request.ContentType?.StartsWith(ContentType, StringComparison.OrdinalIgnoreCase) != true) return new([]);
        var body = request.BodyReader;
        while (true)
        {
            var read = await body.ReadAsync();
            if (read.Buffer.Length > most)
            {
                var start = read.Buffer.Slice(0, most).ToArray();
                body.AdvanceTo(read.Buffer.Start);
                return new(start) { IsTruncated = true };
            }
            if (read.IsCompleted)
            {
                try { return new(read.Buffer.ToArray()); }
                finally { body.AdvanceTo(read.Buffer.End); } // the server can't reply until the request has been consumed
            }
            body.AdvanceTo(read.Buffer.Start, read.Buffer.End);
        }
    }

    /// <summary>Finds the value of a field. If several fields have this name, the first one counts.</summary>
    public bool TryGet(string name, out ReadOnlySpan<byte> value)
    {
        foreach (var field in _fields)
        {
            value = _bytes.AsSpan(field.Value);
            if (Ascii.Equals(_bytes.AsSpan(field.Name), name)) return true;
        }
        value = default;
        return false;
    }

    public string? GetText(string name) => TryGet(name, out var value) ? Encoding.UTF8.GetString(value) : null;

    /// <summary>
    /// Decodes a URL-encoded name or value in place. The result is never longer, because spaces are sent as "+", and other special
    /// characters as "%" and two digits.
    /// </summary>
    /// <returns>The range of bytes that contains the decoded text.</returns>
    private Range Decode(int start, int end)
    {
        var sent = _bytes.AsSpan(start, end - start);
        var plain = sent;
        var length = 0;
        while (true)
        {
            var sign = sent.IndexOfAny((byte)'%', (byte)'+');
            var run = sign < 0 ? sent : sent[..sign];
            run.CopyTo(plain[length..]);
            length += run.Length;
            if (sign < 0) break;
            sent = sent[sign..];
            var code = sent[0] == '%' && sent.Length > 2 ? ParseHexDigit(sent[1]) << 4 | ParseHexDigit(sent[2]) : -1;
            if (code >= 0) plain[length++] = (byte)code;
            else plain[length++] = sent[0] == '+' ? (byte)' ' : sent[0];
            sent = sent[(code >= 0 ? 3 : 1)..];
        }
        if (plain[..length].Contains((byte)0)) throw new InvalidDataException("The form contains a null character.");
        return start..(start + length);
    }

    /// <returns>The value of the digit, or -1 if the character isn't a hexadecimal digit.</returns>
    private static int ParseHexDigit(byte letter)
    {
        if (!char.IsAsciiHexDigit((char)letter)) return -1;
        return letter <= '9' ? letter - '0' : (letter | 0x20) - 'a' + 10;
    }
}
