namespace Fenwaith.Platform;

/// <summary>A white image in which only the opacity differs. It can be drawn in any colour.</summary>
internal sealed class MaskImage
{
    private const int BytesPerPixel = 4, OpacityOffset = 3;

    public MaskImage(int width, int height)
    {
        (Width, Height) = (width, height);
        Pixels = new byte[width * height * BytesPerPixel];
        Array.Fill(Pixels, byte.MaxValue);
    }

    public int Width { get; }
    public int Height { get; }
    public byte[] Pixels { get; } // red, green, blue and opacity of each pixel

    public void SetOpacity(int x, int y, float opacity) =>
        Pixels[(y * Width + x) * BytesPerPixel + OpacityOffset] = (byte)(opacity * 255 + 0.5f);
}
