namespace Fenwaith.Platform;

/// <summary>The kinds of hardware that can do the drawing, from slow to fast.</summary>
internal enum GraphicsKind
{
    Software, // the processor, because there is no graphics card
    Integrated,
    Dedicated,
}

internal static class GraphicsKinds
{
    private static readonly string[] _softwareRenderers = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "Basic Render"];

    public static GraphicsKind FromRendererName(string rendererName)
    {
        if (_softwareRenderers.Any(name => rendererName.Contains(name, StringComparison.OrdinalIgnoreCase))) return GraphicsKind.Software;
        // Integrated graphics usually have this word in their name, and separate graphics cards don't.
        return rendererName.Contains("Graphics", StringComparison.Ordinal) ? GraphicsKind.Integrated : GraphicsKind.Dedicated;
    }
}
