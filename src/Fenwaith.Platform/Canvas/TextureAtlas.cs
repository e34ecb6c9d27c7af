using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>
/// A texture atlas for widgets, so that a whole screen can be drawn in one batch. It holds letters, round corners, a white dot for plain
/// areas, and shapes that don't change. Letters are rendered at the window's resolution on first use.
/// </summary>
internal sealed unsafe class TextureAtlas
{
    private const int DefaultSize = 2048, MaxSize = 4096;

    /// <param name="Area">Area in the texture, in pixels.</param>
    /// <param name="Offset">Offset of a letter from the pen and the top of its line, or of a shape from its corner.</param>
    public readonly record struct Sprite(Rectangle Area, Vector2 Offset);

    private readonly Dictionary<(FontWeight, int, char), Sprite> _glyphs = [];
    private readonly Dictionary<(FontWeight, int, char, int), Sprite> _outlines = [];
    private readonly Dictionary<(int, int, int), Rectangle> _cornerMasks = [];
    private readonly Dictionary<VectorShape, Sprite> _shapes = [];
    private readonly HashSet<VectorShape> _seenShapes = [];
    private readonly Action _drawQueuedQuads;
    private byte[] _pixels = [];
    private Texture2D _texture;
    private int _size, _nextX, _nextY, _rowHeight;
    private bool _isFiltered; // false for a new texture

    /// <summary>
    /// The last frame in which the texture was full. If that happens in two consecutive frames, the texture is too small for the page.
    /// </summary>
    private long _lastFullFrame;
    private bool _isTooSmall;

    /// <summary>Range of rows that haven't been sent to the graphics card yet.</summary>
    private int _firstNewRow, _newRowsEnd;

    /// <param name="drawQueuedQuads">Draws all queued quads. Called before the texture is cleared, because they refer to it.</param>
    public TextureAtlas(Action drawQueuedQuads)
    {
        _drawQueuedQuads = drawQueuedQuads;
        CreateTexture(DefaultSize);
    }

    /// <summary>
    /// Enlarges the texture if the letters of a page don't fit, which happens on large displays. Only call this while no quads are queued,
    /// because they refer to the texture.
    /// </summary>
    public void GrowIfNeeded()
    {
        if (_isTooSmall && _size < MaxSize) CreateTexture(2 * _size);
        _isTooSmall = false;
    }

    private void CreateTexture(int size)
    {
        if (_size > 0) Raylib.UnloadTexture(_texture);
        (_size, _firstNewRow, _newRowsEnd, _isFiltered) = (size, size, 0, false);
        _pixels = new byte[size * size * 4];
        fixed (byte* pixels = _pixels)
            _texture = Raylib.LoadTextureFromImage(new()
            {
                Data = pixels,
                Width = size,
                Height = size,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8,
            });
        Clear();
    }

    public uint Texture => _texture.Id;

    /// <summary>Texture coordinates of a plain white point.</summary>
    public Vector2 WhitePixel => ToTextureCoordinates(2, 2);

    /// <summary>Converts pixels to texture coordinates.</summary>
    public Vector2 ToTextureCoordinates(float x, float y) => new Vector2(x, y) / _size;

    private void Clear()
    {
        _glyphs.Clear();
        _outlines.Clear();
        _cornerMasks.Clear();
        _shapes.Clear();
        (_nextX, _nextY, _rowHeight) = (8, 0, 8);
        var whitePixels = new byte[4 * 4 * 4];
        Array.Fill(whitePixels, (byte)255);
        WritePixels(0, 0, 4, 4, whitePixels);
    }

    private void WritePixels(int x, int y, int width, int height, byte[] pixels)
    {
        for (var row = 0; row < height; row++)
            pixels.AsSpan(row * width * 4, width * 4).CopyTo(_pixels.AsSpan(((y + row) * _size + x) * 4));
        (_firstNewRow, _newRowsEnd) = (Math.Min(_firstNewRow, y), Math.Max(_newRowsEnd, y + height));
    }

    /// <summary>Prepares the texture for drawing. Must be called before anything is drawn with it.</summary>
    /// <param name="isStretched">Whether the texture is stretched, and so has to be filtered. Without filtering, drawing takes half the
    /// time if there is no graphics card.</param>
    public void PrepareTexture(bool isStretched)
    {
        UploadNewRows();
        if (isStretched == _isFiltered) return;
        _isFiltered = isStretched;
        Raylib.SetTextureFilter(_texture, isStretched ? TextureFilter.Bilinear : TextureFilter.Point);
    }

    /// <summary>
    /// Sends all new rows to the graphics card at once, because each change to the texture has to wait until earlier drawing is finished.
    /// </summary>
    private void UploadNewRows()
    {
        if (_firstNewRow >= _newRowsEnd) return;
        fixed (byte* data = &_pixels[_firstNewRow * _size * 4])
            Raylib.UpdateTextureRec(_texture, new(0, _firstNewRow, _size, _newRowsEnd - _firstNewRow), data);
        (_firstNewRow, _newRowsEnd) = (_size, 0);
    }

    /// <summary>
    /// Finds space for a new image in the texture. If the texture is full, it is cleared, and images that are still in use are added again
    /// when they are drawn.
    /// </summary>
    private (int X, int Y) AllocateSpace(int width, int height)
    {
        if (_nextX + width + 2 > _size) (_nextX, _nextY, _rowHeight) = (2, _nextY + _rowHeight + 2, 0);
        if (_nextY + height + 2 > _size)
        {
            _drawQueuedQuads();
            Clear();
            _isTooSmall = Clock.FrameNumber <= _lastFullFrame + 1;
            _lastFullFrame = Clock.FrameNumber;
        }
        var position = (_nextX, _nextY);
        _nextX += width + 2;
        _rowHeight = Math.Max(_rowHeight, height);
        return position;
    }

    /// <param name="size">Line height in window pixels.</param>
    public Sprite GetLetter(FontWeight weight, int size, char character)
    {
        if (_glyphs.TryGetValue((weight, size, character), out var storedSprite)) return storedSprite;
        int codepoint = character;
        var fontFile = Fonts.GetFace(weight).File;
        GlyphInfo* glyph;
        fixed (byte* data = fontFile) glyph = Raylib.LoadFontData(data, fontFile.Length, size, &codepoint, 1, FontType.Default);
        var image = glyph->Image;
        Sprite sprite = default;
        if (image.Data != null && image.Width > 0 && character != ' ')
        {
            var pixels = new byte[image.Width * image.Height * 4];
            Array.Fill(pixels, (byte)255);
            for (var i = 0; i < image.Width * image.Height; i++) pixels[i * 4 + 3] = ((byte*)image.Data)[i];
            var (x, y) = AllocateSpace(image.Width, image.Height);
            WritePixels(x, y, image.Width, image.Height, pixels);
            sprite = new(new(x, y, image.Width, image.Height), new(glyph->OffsetX, glyph->OffsetY));
        }
        Raylib.UnloadFontData(glyph, 1);
        return _glyphs[(weight, size, character)] = sprite;
    }

    /// <summary>
    /// Returns the dark outline of a letter as a single image, which combines copies of the letter shifted in all eight directions.
    /// </summary>
    /// <param name="outlineWidth">Width of the outline in pixels.</param>
    public Sprite GetOutline(FontWeight weight, int size, char character, int outlineWidth)
    {
        if (_outlines.TryGetValue((weight, size, character, outlineWidth), out var storedSprite)) return storedSprite;
        var (position, offset) = GetLetter(weight, size, character);
        if (position.Width == 0) return default;
        var (width, height) = ((int)position.Width + 2 * outlineWidth, (int)position.Height + 2 * outlineWidth);
        var pixels = new byte[width * height * 4];
        Array.Fill(pixels, (byte)255);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                pixels[(y * width + x) * 4 + 3] =
                    (byte)(GetOutlineOpacity(position, x - outlineWidth, y - outlineWidth, outlineWidth) * 255 + 0.5f);
        var (left, top) = AllocateSpace(width, height);
        WritePixels(left, top, width, height, pixels);
        return _outlines[(weight, size, character, outlineWidth)] = new(new(left, top, width, height), offset - new Vector2(outlineWidth));
    }

    /// <summary>Returns the opacity of a letter's outline at one pixel. It combines the opacities of all shifted copies.</summary>
    private float GetOutlineOpacity(Rectangle letterArea, int x, int y, int outlineWidth)
    {
        var transparency = 1f;
        for (var sourceY = y - outlineWidth; sourceY <= y + outlineWidth; sourceY += outlineWidth)
            for (var sourceX = x - outlineWidth; sourceX <= x + outlineWidth; sourceX += outlineWidth)
                if (sourceY >= 0 && sourceX >= 0 && sourceY < letterArea.Height && sourceX < letterArea.Width)
                    transparency *= 1 - _pixels[(((int)letterArea.Y + sourceY) * _size + (int)letterArea.X + sourceX) * 4 + 3] / 255f;
        return 1 - transparency;
    }

    /// <summary>
    /// Returns the mask for a round corner: the lower right quarter of a disc. If a line width is given, in tenths of a pixel, only the
    /// edge of the disc remains. The blur softens the edge. All other lengths are in window pixels.
    /// </summary>
    public Rectangle GetCorner(int radius, int lineWidthTenths, int blur)
    {
        if (_cornerMasks.TryGetValue((radius, lineWidthTenths, blur), out var storedSprite)) return storedSprite;
        var size = radius + blur + 1;
        var pixels = new byte[size * size * 4];
        Array.Fill(pixels, (byte)255);
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                var edgeDistance = MathF.Sqrt((x + 0.5f) * (x + 0.5f) + (y + 0.5f) * (y + 0.5f)) - radius;
                var opacity = blur > 0
                    ? MathF.Pow(1 - Math.Clamp((edgeDistance + blur) / (2 * blur), 0, 1), 2.2f)
                    : Math.Clamp(0.5f - edgeDistance, 0, 1);
                if (lineWidthTenths > 0) opacity = MathF.Min(opacity, Math.Clamp(edgeDistance + lineWidthTenths / 10f + 0.5f, 0, 1));
                pixels[(y * size + x) * 4 + 3] = (byte)(opacity * 255 + 0.5f);
            }
        var (left, top) = AllocateSpace(size, size);
        WritePixels(left, top, size, size, pixels);
        return _cornerMasks[(radius, lineWidthTenths, blur)] = new(left, top, size, size);
    }

    public Sprite? FindShape(in VectorShape shape) => _shapes.TryGetValue(shape, out var storedSprite) ? storedSprite : null;

    /// <summary>
    /// Whether a shape has been drawn before, and so is worth storing. While a shape moves or grows, its parameters are never the same
    /// twice.
    /// </summary>
    public bool HasSeenBefore(in VectorShape shape)
    {
        const int maxShapes = 1000;
        if (_seenShapes.Count > maxShapes) _seenShapes.Clear();
        return !_seenShapes.Add(shape);
    }

    public Sprite Add(in VectorShape shape, Mask mask)
    {
        var (offset, width, height, pixels) = mask.Crop();
        var (x, y) = AllocateSpace(width, height);
        WritePixels(x, y, width, height, pixels);
        return _shapes[shape] = new(new(x, y, width, height), offset);
    }
}
