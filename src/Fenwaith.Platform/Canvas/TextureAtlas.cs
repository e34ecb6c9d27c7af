namespace Fenwaith.Platform;

/// <param name="Area">Area in the texture, in pixels.</param>
/// <param name="Offset">Where to draw the image: for a letter, from the pen and the top of its line; for a shape, from its corner.</param>
internal readonly record struct Sprite(Rectangle Area, Vector2 Offset);

/// <summary>The images from which widgets are drawn: letters, corners and shapes, at the resolution of the window.</summary>
internal sealed unsafe class TextureAtlas
{
    private readonly Dictionary<(FontWeight Weight, int Size, char Character), Sprite> _letters = [];
    private readonly Dictionary<(FontWeight Weight, int Size, char Character, int OutlineWidth), Sprite> _outlines = [];
    private readonly Dictionary<(int Radius, int LineWidthTenths, int Blur), Rectangle> _cornerMasks = [];
    private readonly Dictionary<VectorShape, Sprite> _shapes = [];
    private readonly Action _drawQueuedQuads;

    /// <param name="drawQueuedQuads">Draws all queued quads. Called before the texture is cleared, because they refer to it.</param>
    public TextureAtlas(Action drawQueuedQuads)
    {
        _drawQueuedQuads = drawQueuedQuads;
        Texture = new(ForgetImages);
    }

    public AtlasTexture Texture { get; }

    private void ForgetImages()
    {
        _drawQueuedQuads();
        _letters.Clear();
        _outlines.Clear();
        _cornerMasks.Clear();
        _shapes.Clear();
    }

    /// <param name="size">Line height in window pixels.</param>
    public Sprite GetLetter(FontWeight weight, int size, char character)
    {
        if (_letters.TryGetValue((weight, size, character), out var storedSprite)) return storedSprite;
        int codepoint = character;
        var fontFile = Fonts.GetFace(weight).File;
        GlyphInfo* glyph;
        fixed (byte* data = fontFile) glyph = Raylib.LoadFontData(data, fontFile.Length, size, &codepoint, 1, FontType.Default);
        var image = glyph->Image;
        Sprite sprite = default;
        if (image.Data != null && image.Width > 0 && character != ' ')
        {
            var pixels = AtlasTexture.CreateWhitePixels(image.Width, image.Height);
            for (var i = 0; i < image.Width * image.Height; i++) pixels[i * 4 + 3] = ((byte*)image.Data)[i];
            sprite = new(Texture.Add(image.Width, image.Height, pixels), new(glyph->OffsetX, glyph->OffsetY));
        }
        Raylib.UnloadFontData(glyph, 1);
        return _letters[(weight, size, character)] = sprite;
    }

    /// <summary>Returns a letter's outline: copies of the letter, shifted in all eight directions. It's coloured when it's drawn.</summary>
    /// <param name="outlineWidth">Width of the outline in pixels.</param>
    public Sprite GetOutline(FontWeight weight, int size, char character, int outlineWidth)
    {
        if (_outlines.TryGetValue((weight, size, character, outlineWidth), out var storedSprite)) return storedSprite;
        var (letterArea, offset) = GetLetter(weight, size, character);
        if (letterArea.Width == 0) return default;
        var (width, height) = ((int)letterArea.Width + 2 * outlineWidth, (int)letterArea.Height + 2 * outlineWidth);
        var pixels = AtlasTexture.CreateWhitePixels(width, height);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                pixels[(y * width + x) * 4 + 3] =
                    (byte)(GetOutlineOpacity(letterArea, x - outlineWidth, y - outlineWidth, outlineWidth) * 255 + 0.5f);
        return _outlines[(weight, size, character, outlineWidth)] =
            new(Texture.Add(width, height, pixels), offset - new Vector2(outlineWidth));
    }

    /// <summary>Returns the opacity of a letter's outline at a pixel, which combines those of three by three shifted copies.</summary>
    private float GetOutlineOpacity(Rectangle letterArea, int x, int y, int outlineWidth)
    {
        var transparency = 1f;
        for (var sourceY = y - outlineWidth; sourceY <= y + outlineWidth; sourceY += outlineWidth)
            for (var sourceX = x - outlineWidth; sourceX <= x + outlineWidth; sourceX += outlineWidth)
                if (sourceY >= 0 && sourceX >= 0 && sourceY < letterArea.Height && sourceX < letterArea.Width)
                    transparency *= 1 - Texture.GetOpacity((int)letterArea.X + sourceX, (int)letterArea.Y + sourceY);
        return 1 - transparency;
    }

    /// <summary>Returns the mask for a corner, in window pixels: a quarter of a disc or, with a line width, only of its edge.</summary>
    public Rectangle GetCorner(int radius, float lineWidth, int blur)
    {
        var lineWidthTenths = (int)MathF.Round(lineWidth * 10); // rounded, so that similar corners share a mask
        if (_cornerMasks.TryGetValue((radius, lineWidthTenths, blur), out var storedArea)) return storedArea;
        var (size, pixels) = CornerMask.Render(radius, lineWidthTenths / 10f, blur);
        return _cornerMasks[(radius, lineWidthTenths, blur)] = Texture.Add(size, size, pixels);
    }

    public Sprite? FindShape(in VectorShape shape) => _shapes.TryGetValue(shape, out var storedSprite) ? storedSprite : null;

    public Sprite AddShape(in VectorShape shape, Mask mask)
    {
        var (offset, width, height, pixels) = mask.Crop();
        return _shapes[shape] = new(Texture.Add(width, height, pixels), offset);
    }
}
