using System.Diagnostics;

namespace Fenwaith.Engine;

/// <summary>Opens web addresses in the browser, and mailto addresses in the mail program.</summary>
internal static class Links
{
    public static void OpenInDefaultProgram(Uri link) =>
        Process.Start(new ProcessStartInfo(link.AbsoluteUri) { UseShellExecute = true })?.Dispose();

    /// <returns>Whether the link was opened.</returns>
    public static bool TryOpen(string address, Action<Uri> open)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var link) || !IsWebOrMailLink(link))
        {
            Log.Error($"\"{address}\" isn't a web or email address, so it wasn't opened.");
            return false;
        }
        try
        {
            open(link.Scheme == Uri.UriSchemeMailto ? RemoveAttachments(link) : link);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"Can't open {link.AbsoluteUri}: {error.Message}");
            return false;
        }
    }

    private static bool IsWebOrMailLink(Uri link) =>
        link.Scheme == Uri.UriSchemeHttp || link.Scheme == Uri.UriSchemeHttps || link.Scheme == Uri.UriSchemeMailto;

    /// <summary>Keeps only the address, subject and body of a mailto link, which could also attach files from this computer.</summary>
    private static Uri RemoveAttachments(Uri link)
    {
        var fields = link.Query.TrimStart('?').Split('&')
            .Where(static field => IsNamed(field, "subject") || IsNamed(field, "body"));
        return new(link.GetLeftPart(UriPartial.Path) + '?' + string.Join('&', fields));

        static bool IsNamed(string field, string name) =>
            field.StartsWith(name + '=', StringComparison.OrdinalIgnoreCase);
    }
}
