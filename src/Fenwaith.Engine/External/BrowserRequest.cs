using System.Collections.Specialized;
using System.Text;
using System.Threading;
using System.Web;

namespace Fenwaith.Engine;

/// <summary>The part of HTTP that is needed to answer a browser on this computer.</summary>
internal static class BrowserRequest
{
    /// <summary>Maximum size of a request. Browsers also send the cookies of all other local programs.</summary>
    private const int MaxBytes = 64 * 1024;

    /// <summary>Reads the whole request. If part of it were left unread, the browser would show an error instead of the page.</summary>
    public static async Task<string> Read(Stream stream, CancellationToken cancellation)
    {
        var request = new byte[MaxBytes];
        var length = 0;
        while (length < request.Length)
        {
            var readBytes = await stream.ReadAsync(request.AsMemory(length), cancellation);
            length += readBytes;
            if (request.AsSpan(0, length).EndsWith("\r\n\r\n"u8)) return Encoding.Latin1.GetString(request, 0, length);
            if (readBytes == 0) break;
        }
        throw new IOException("The request is incomplete.");
    }

    /// <summary>Returns the parameters in the address of a request, or none if the request is for another path.</summary>
    public static NameValueCollection GetParameters(string request, string path)
    {
        var words = request.Split(' ');
        if (words.Length < 2 || words[0] != "GET") return [];
        var address = words[1].Split('?');
        var hasParameters = address.Length == 2 && address[0] == path;
        return hasParameters ? HttpUtility.ParseQueryString(address[1]) : [];
    }

    /// <summary>Builds the answer: a page that only shows a text.</summary>
    public static byte[] BuildResponse(string status, string text)
    {
        var encodedText = HttpUtility.HtmlEncode(text);
        var page = $"""
            <!doctype html><meta charset="utf-8"><link rel="icon" href="data:,"><title>Fenwaith</title>
            <body style="background:#12181d;color:#e8eef2;font:24px system-ui;display:grid;place-content:center;height:90vh">{encodedText}
            """;
        var length = Encoding.UTF8.GetByteCount(page);
        return Encoding.UTF8.GetBytes(
            $"HTTP/1.1 {status}\r\nContent-Type: text/html; charset=utf-8\r\nContent-Length: {length}\r\n"
            + $"Cache-Control: no-store\r\nReferrer-Policy: no-referrer\r\nConnection: close\r\n\r\n{page}");
    }
}
