using System.Buffers;
using System.IO;
using System.Text;
using System.Threading.Tasks;
using Microsoft.AspNetCore.Http;

namespace Fenwaith.Server;

/// <summary>
/// The fields of a posted form. A profile is by far the longest thing that players send, and the usual reader copies it several times, which
/// costs more than storing it.
/// </summary>
internal sealed class Form
{
    private const int MostFields = 64;
    private const string Kind = "application/x-www-form-urlencoded";

    private readonly Dictionary<string, string> _fields = [];

    public string? this[string name] => _fields.GetValueOrDefault(name);

    /// <summary>Has no fields when something else was sent.</summary>
    public static async Task<Form> Read(HttpRequest request)
    {
        var form = new Form();
        if (request.ContentType?.StartsWith(Kind, StringComparison.OrdinalIgnoreCase) != true) return form;
        var body = request.BodyReader;
        while (true)
        {
            var read = await body.ReadAsync();
            if (read.IsCompleted)
            {
                try { form.Take(read.Buffer.IsSingleSegment ? read.Buffer.FirstSpan : read.Buffer.ToArray()); }
                finally { body.AdvanceTo(read.Buffer.End); } // or the answer would not get through
                return form;
            }
            body.AdvanceTo(read.Buffer.Start, read.Buffer.End);
        }
    }

    private void Take(ReadOnlySpan<byte> body)
    {
        foreach (var range in body.Split((byte)'&'))
        {
            var field = body[range];
            var end = field.IndexOf((byte)'=');
            // The first of two fields with one name counts.
            if (end > 0 && _fields.Count < MostFields) _fields.TryAdd(Text(field[..end]), Text(field[(end + 1)..]));
        }
    }

    /// <exception cref="InvalidDataException">It holds a zero character, which no game sends and not every database can keep.</exception>
    private static string Text(ReadOnlySpan<byte> sent)
    {
        var plain = ArrayPool<byte>.Shared.Rent(sent.Length);
        try
        {
            var text = Encoding.UTF8.GetString(plain.AsSpan(0, Decode(sent, plain)));
            return text.Contains('\0', StringComparison.Ordinal) ? throw new InvalidDataException("A form with a zero character.") : text;
        }
        finally { ArrayPool<byte>.Shared.Return(plain); }
    }

    /// <summary>Blanks travel as "+", other signs that have a meaning in a form as "%" and two digits.</summary>
    /// <returns>The length of what was meant.</returns>
    private static int Decode(ReadOnlySpan<byte> sent, Span<byte> plain)
    {
        for (var length = 0; ; length++)
        {
            var sign = sent.IndexOfAny((byte)'%', (byte)'+');
            var run = sign < 0 ? sent : sent[..sign];
            run.CopyTo(plain[length..]);
            length += run.Length;
            if (sign < 0) return length;
            sent = sent[sign..];
            var isCode = byte.TryParse(sent[1..Math.Min(3, sent.Length)], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var code) && sent.Length > 2;
            plain[length] = sent[0] == '+' ? (byte)' ' : isCode ? code : sent[0];
            sent = sent[(sent[0] == '%' && isCode ? 3 : 1)..];
        }
    }
}
