using System.IO;

namespace Fenwaith.Platform;

/// <summary>Reads shaders from the files in the folder Shaders, which are part of the program.</summary>
internal static class ShaderSource
{
    private const string IncludePrefix = "#include ";

    public static string Read(string fileName, IEnumerable<string> defines) =>
        $"#version 330\n#define MAX_JOINTS {Shaders.MaxJoints}\n"
            + string.Concat(defines.Select(static name => $"#define {name}\n"))
            + string.Concat(ReadLines(fileName).Select(static line => line + "\n"));

    /// <summary>Reads a file. Each line such as #include "scene.glsl" is replaced by that file.</summary>
    private static IEnumerable<string> ReadLines(string fileName)
    {
        var file = typeof(ShaderSource).Assembly.GetManifestResourceStream($"shaders/{fileName}")
            ?? throw new FileNotFoundException($"There is no shader \"{fileName}\".");
        using var reader = new StreamReader(file);
        while (reader.ReadLine() is { } line)
        {
            if (!line.StartsWith(IncludePrefix, StringComparison.Ordinal))
            {
                yield return line;
                continue;
            }
            var includedFile = line[IncludePrefix.Length..].Trim('"');
            foreach (var includedLine in ReadLines(includedFile)) yield return includedLine;
        }
    }
}
