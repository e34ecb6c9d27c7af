using System.IO;
using System.Reflection;

namespace Fenwaith.Content;

/// <summary>The licences of third-party work in the game. Each file lists the works that a licence covers, and the licence.</summary>
public static class Licenses
{
    /// <summary>The assemblies that contain licences: this one and, in packaged builds, the program itself, with those of .NET.</summary>
    private static IEnumerable<Assembly> AssembliesWithLicenses =>
        new[] { typeof(Licenses).Assembly, Assembly.GetEntryAssembly() }.OfType<Assembly>().Distinct();

    /// <summary>Returns the text of all licences.</summary>
    public static string ReadLicenses() => string.Join("\n\n\n",
        from assembly in AssembliesWithLicenses
        from resourceName in assembly.GetManifestResourceNames()
        where resourceName.StartsWith("licenses/", StringComparison.Ordinal)
        select ReadText(assembly.GetManifestResourceStream(resourceName)!));

    private static string ReadText(Stream stream)
    {
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd().ReplaceLineEndings("\n").Trim();
    }
}
