namespace Fenwaith.Engine;

/// <summary>An image with four bytes per pixel (red, green, blue, opacity), top row first.</summary>
public sealed class Picture(string name, int width, int height, byte[] rgba)
{
    public string Name { get; } = name;
    public int Width { get; } = width;
    public int Height { get; } = height;
    internal byte[] Pixels { get; } = rgba;
}
