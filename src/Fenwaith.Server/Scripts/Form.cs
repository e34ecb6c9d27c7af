using System.Buffers;
using System.IO;
using System.Text;
using System.Threading.Tasks;
using Microsoft.AspNetCore.Http;

namespace Fenwaith.Server;

/// <summary>
/// The fields of a request. They are only converted to strings when they are needed, because a profile is by far the longest thing that
/// players send, and each copy of it costs about as much as storing it.
/// </summary>
internal sealed class Form
{
    private const int MaxFields = 64;

    /// <summary>The most bytes in a form. Only identified senders may exceed it, and only with a profile.</summary>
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
    /// True if the form was too long and only its beginning was read. The game sends the fields that identify the sender first, so they
    /// were read.
    /// </summary>
    public bool IsTruncated { get; private init; }

    /// <summary>Reads a request's form. It has no fields if the request contains anything else.</summary>
    /// <param name="most">The most bytes to read. A longer form is cut, and can be read again as a whole.</param>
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
                finally { body.AdvanceTo(read.Buffer.End); } // otherwise the reply couldn't be sent
            }
            body.AdvanceTo(read.Buffer.Start, read.Buffer.End);
        }
    }

    /// <summary>Finds a field. If several have the same name, the first one counts.</summary>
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
    /// Decodes a name or a value in place. The result is never longer, because spaces are sent as "+", and other special characters as "%"
    /// and two digits.
    /// </summary>
    /// <returns>The position of the decoded text.</returns>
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

    /// <returns>The digit's value; -1 if it isn't a hexadecimal digit.</returns>
    private static int ParseHexDigit(byte letter)
    {
        if (!char.IsAsciiHexDigit((char)letter)) return -1;
        return letter <= '9' ? letter - '0' : (letter | 0x20) - 'a' + 10;
    }
}
