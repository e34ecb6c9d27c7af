using System.IO;
using System.Reflection;

namespace Fenwaith.Content;

/// <summary>Licences of third-party work in the game. Each file holds one licence, after a list of the works that it covers.</summary>
public static class Licenses
{
    /// <summary>The assemblies that embed licences. The packed program includes .NET, so it also embeds the licences of .NET.</summary>
    private static IEnumerable<Assembly> AssembliesWithLicenses =>
        new[] { typeof(Licenses).Assembly, Assembly.GetEntryAssembly() }.OfType<Assembly>().Distinct();

    /// <summary>Returns all licences as one text.</summary>
    public static string Read() => string.Join("\n\n\n",
        from home in AssembliesWithLicenses
        from name in home.GetManifestResourceNames()
        where name.StartsWith("licenses/", StringComparison.Ordinal)
        select Text(home.GetManifestResourceStream(name)!));

    private static string Text(Stream file)
    {
        using var reader = new StreamReader(file);
        return reader.ReadToEnd().ReplaceLineEndings("\n").Trim();
    }
}
