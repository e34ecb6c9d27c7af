namespace Fenwaith.Platform;

/// <summary>Renders single letters of the game's fonts.</summary>
internal static unsafe class LetterImage
{
    /// <returns>The image, or null if nothing of the letter is visible, and its offset from the pen and the top of the line.</returns>
    public static (MaskImage? Image, Vector2 Offset) Render(FontWeight weight, int size, char character)
    {
        int codepoint = character;
        var fontFile = Fonts.GetFace(weight).File;
        GlyphInfo* glyph;
        fixed (byte* data = fontFile) glyph = Raylib.LoadFontData(data, fontFile.Length, size, &codepoint, 1, FontType.Default);
        var image = character == ' ' ? null : CopyOpacities(glyph->Image); // raylib has an image for spaces, too
        var offset = new Vector2(glyph->OffsetX, glyph->OffsetY);
        Raylib.UnloadFontData(glyph, 1);
        return (image, offset);
    }

    private static MaskImage? CopyOpacities(Raylib_cs.Image glyphImage)
    {
        if (glyphImage.Data == null || glyphImage.Width <= 0) return null;
        var opacities = (byte*)glyphImage.Data;
        var image = new MaskImage(glyphImage.Width, glyphImage.Height);
        for (var y = 0; y < image.Height; y++)
            for (var x = 0; x < image.Width; x++) image.SetOpacity(x, y, opacities[y * image.Width + x] / 255f);
        return image;
    }
}
