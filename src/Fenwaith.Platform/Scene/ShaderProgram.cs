using System.IO;

namespace Fenwaith.Platform;

/// <summary>A program for the graphics card, from two files. Its parameters are set by name.</summary>
/// <param name="defines">Names that are defined in both shaders, to choose between their variants.</param>
internal sealed unsafe class ShaderProgram(string vertexShader, string pixelShader, params string[] defines)
{
    private readonly Shader _shader = Raylib.LoadShaderFromMemory(
        ShaderSource.Read(vertexShader, defines), ShaderSource.Read(pixelShader, defines));
    private readonly Dictionary<string, int> _locations = [];

    /// <summary>Selects the program. Call this before Set, which works only for the selected one.</summary>
    public void Use() => Rlgl.EnableShader(_shader.Id);

    public void Set(string name, float value) => Set(name, &value, ShaderUniformDataType.Float);
    public void Set(string name, Vector2 value) => Set(name, &value, ShaderUniformDataType.Vec2);
    public void Set(string name, Vector3 value) => Set(name, &value, ShaderUniformDataType.Vec3);
    public void Set(string name, Vector4 value) => Set(name, &value, ShaderUniformDataType.Vec4);

    public void Set(string name, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* data = values) Set(name, data, ShaderUniformDataType.Vec4, values.Length);
    }

    public void Set(string name, in Matrix4x4 value) => Rlgl.SetUniformMatrix(GetLocation(name), value);

    public void Set(string name, ReadOnlySpan<Matrix4x4> values)
    {
        fixed (Matrix4x4* data = values) Rlgl.SetUniformMatrices(GetLocation(name), data, values.Length);
    }

    private void Set(string name, void* data, ShaderUniformDataType type, int count = 1) =>
        Rlgl.SetUniform(GetLocation(name), data, (int)type, count);

    private int GetLocation(string name)
    {
        if (_locations.TryGetValue(name, out var knownLocation)) return knownLocation;
        return _locations[name] = Raylib.GetShaderLocation(_shader, name);
    }
}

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
