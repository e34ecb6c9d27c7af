using System.IO;
using System.Reflection;

namespace Fenwaith.Content;

/// <summary>The licences of what others made and the game holds: one file for each kind, which begins with what has it.</summary>
public static class Licenses
{
    /// <summary>The packed program also holds .NET, and brings the texts that belong to it.</summary>
    private static IEnumerable<Assembly> Homes =>
        new[] { typeof(Licenses).Assembly, Assembly.GetEntryAssembly() }.OfType<Assembly>().Distinct();

    /// <summary>All of them, one after the other.</summary>
    public static string Read() => string.Join("\n\n\n",
        from home in Homes
        from name in home.GetManifestResourceNames()
        where name.StartsWith("licenses/", StringComparison.Ordinal)
        select Text(home.GetManifestResourceStream(name)!));

    private static string Text(Stream file)
    {
        using var reader = new StreamReader(file);
        return reader.ReadToEnd().ReplaceLineEndings("\n").Trim();
    }
}
