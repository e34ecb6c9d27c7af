namespace Fenwaith.Engine;

/// <summary>A picture of four bytes a pixel (red, green, blue, opacity), top row first.</summary>
public sealed class Picture(string name, int width, int height, byte[] rgba)
{
    public string Name { get; } = name;
    public int Width { get; } = width;
    public int Height { get; } = height;
    internal byte[] Pixels { get; } = rgba;
}
