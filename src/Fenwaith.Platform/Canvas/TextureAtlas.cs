namespace Fenwaith.Platform;

/// <summary>An image in the atlas, and where to draw it.</summary>
/// <param name="Offset">The offset from the pen and the top of the line or, for a shape, from its corner.</param>
internal readonly record struct Sprite(Rectangle Area, Vector2 Offset)
{
    public bool IsEmpty => Area.Width == 0;
}

/// <summary>The images from which widgets are drawn: letters, corners and shapes.</summary>
/// <remarks>Draw each image before getting the next one. If that has to be added, the texture may be cleared.</remarks>
internal sealed class TextureAtlas
{
    private readonly Dictionary<(FontWeight Weight, int Size, char Character), Sprite> _letters = [];
    private readonly Dictionary<(FontWeight Weight, int Size, char Character, int OutlineWidth), Sprite> _outlines = [];
    private readonly Dictionary<(int Radius, int LineWidthTenths, int Blur), Rectangle> _cornerMasks = [];
    private readonly Dictionary<VectorShape, Sprite> _shapes = [];
    private readonly Action _drawQueuedQuads;

    /// <param name="drawQueuedQuads">Draws all queued quads, which refer to the texture, before it is cleared.</param>
    public TextureAtlas(Action drawQueuedQuads)
    {
        _drawQueuedQuads = drawQueuedQuads;
        Texture = new(ForgetImages);
    }

    public AtlasTexture Texture { get; }

    public Sprite GetLetter(FontWeight weight, int size, char character)
    {
        var key = (weight, size, character);
        return _letters.TryGetValue(key, out var letter) ? letter : _letters[key] = AddLetter(weight, size, character);
    }

    /// <summary>Returns a letter's outline, made of copies that are shifted in all eight directions.</summary>
    public Sprite GetOutline(FontWeight weight, int size, char character, int outlineWidth)
    {
        var key = (weight, size, character, outlineWidth);
        if (_outlines.TryGetValue(key, out var outline)) return outline;
        var letter = GetLetter(weight, size, character);
        return letter.IsEmpty ? default : _outlines[key] = AddOutline(letter, outlineWidth);
    }

    /// <summary>Returns the mask for a corner: a quarter of a disc or, with a line width, of its edge.</summary>
    public Rectangle GetCorner(int radius, float lineWidth, int blur)
    {
        var lineWidthTenths = (int)MathF.Round(lineWidth * 10); // rounded, so that similar corners share a mask
        var key = (radius, lineWidthTenths, blur);
        if (_cornerMasks.TryGetValue(key, out var area)) return area;
        return _cornerMasks[key] = Texture.Add(CornerMask.Render(radius, lineWidthTenths / 10f, blur));
    }

    /// <summary>Returns the image of a shape, or null if it has none.</summary>
    public Sprite? FindShape(in VectorShape shape) => _shapes.TryGetValue(shape, out var sprite) ? sprite : null;

    public Sprite AddShape(in VectorShape shape, Mask mask)
    {
        var (image, offset) = mask.Crop();
        return _shapes[shape] = new(Texture.Add(image), offset);
    }

    private void ForgetImages()
    {
        _drawQueuedQuads();
        _letters.Clear();
        _outlines.Clear();
        _cornerMasks.Clear();
        _shapes.Clear();
    }

    private Sprite AddLetter(FontWeight weight, int size, char character)
    {
        var (image, offset) = LetterImage.Render(weight, size, character);
        return image == null ? default : new(Texture.Add(image), offset);
    }

    private Sprite AddOutline(in Sprite letter, int outlineWidth)
    {
        var image = new MaskImage(
            width: (int)letter.Area.Width + 2 * outlineWidth, height: (int)letter.Area.Height + 2 * outlineWidth);
        for (var y = 0; y < image.Height; y++)
            for (var x = 0; x < image.Width; x++)
            {
                var opacity = GetOutlineOpacity(letter.Area, x - outlineWidth, y - outlineWidth, outlineWidth);
                image.SetOpacity(x, y, opacity);
            }
        return new(Texture.Add(image), letter.Offset - new Vector2(outlineWidth));
    }

    /// <summary>Returns a pixel's opacity in an outline, which combines all shifted copies of the letter.</summary>
    private float GetOutlineOpacity(Rectangle letterArea, int x, int y, int outlineWidth)
    {
        var transparency = 1f;
        for (var row = -1; row <= 1; row++)
            for (var column = -1; column <= 1; column++)
            {
                var (letterX, letterY) = (x + column * outlineWidth, y + row * outlineWidth);
                var isInWidth = letterX >= 0 && letterX < letterArea.Width;
                var isInHeight = letterY >= 0 && letterY < letterArea.Height;
                if (isInWidth && isInHeight)
                    transparency *= 1 - Texture.GetOpacity((int)letterArea.X + letterX, (int)letterArea.Y + letterY);
            }
        return 1 - transparency;
    }
}
