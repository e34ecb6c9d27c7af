using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>
/// A texture atlas for widgets. It holds letters, a white dot for plain shapes, the masks of round corners, and shapes that don't change,
/// so that a whole screen can be drawn in one batch. Letters are rendered at the window's resolution on first use. They are only stretched
/// while they zoom, or if they are part of the 3D world.
/// </summary>
internal sealed unsafe class Atlas
{
    private const int DefaultSide = 2048, MaxSide = 4096;

    /// <param name="Area">Area in the texture, in pixels.</param>
    /// <param name="Offset">Offset of a letter from the pen and the top of its line, or of a shape from its corner.</param>
    public readonly record struct Sprite(Rectangle Area, Vector2 Offset);

    private readonly Dictionary<(FontWeight, int, char), Sprite> _glyphs = [];
    private readonly Dictionary<(FontWeight, int, char, int), Sprite> _outlines = [];
    private readonly Dictionary<(int, int, int), Rectangle> _corners = [];
    private readonly Dictionary<VectorShape, Sprite> _shapes = [];
    private readonly HashSet<VectorShape> _seenOnce = [];
    private readonly Action _drawQueue;
    private byte[] _pixels = [];
    private Texture2D _texture;
    private int _side, _x, _y, _rowHeight;
    private bool _isFiltered; // new textures aren't filtered

    /// <summary>
    /// The last frame in which the texture was full. If that happens in two consecutive frames, the texture is too small for the page.
    /// </summary>
    private long _lastFullFrame;
    private bool _isTooSmall;

    /// <summary>Range of rows that haven't been sent to the graphics card yet.</summary>
    private int _firstNewRow, _newRowsEnd;

    /// <param name="drawQueue">Draws all queued quads. Called before the texture is cleared, because they refer to it.</param>
    public Atlas(Action drawQueue)
    {
        _drawQueue = drawQueue;
        CreateTexture(DefaultSide);
    }

    /// <summary>
    /// Enlarges the texture if the letters of a page don't fit, because some would have to be rendered again in each frame. This happens on
    /// large displays, where letters are large too. Only call this while nothing is queued, because queued quads refer to the texture.
    /// </summary>
    public void GrowIfNeeded()
    {
        if (_isTooSmall && _side < MaxSide) CreateTexture(2 * _side);
        _isTooSmall = false;
    }

    private void CreateTexture(int side)
    {
        if (_side > 0) Raylib.UnloadTexture(_texture);
        (_side, _firstNewRow, _newRowsEnd, _isFiltered) = (side, side, 0, false);
        _pixels = new byte[side * side * 4];
        fixed (byte* pixels = _pixels)
            _texture = Raylib.LoadTextureFromImage(new()
            {
                Data = pixels,
                Width = side,
                Height = side,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8,
            });
        Clear();
    }

    public uint Texture => _texture.Id;

    /// <summary>Texture coordinates of a plain white point.</summary>
    public Vector2 WhitePixel => ToTextureCoordinates(2, 2);

    /// <summary>Converts pixels to texture coordinates.</summary>
    public Vector2 ToTextureCoordinates(float x, float y) => new Vector2(x, y) / _side;

    private void Clear()
    {
        _glyphs.Clear();
        _outlines.Clear();
        _corners.Clear();
        _shapes.Clear();
        (_x, _y, _rowHeight) = (8, 0, 8);
        var white = new byte[4 * 4 * 4];
        Array.Fill(white, (byte)255);
        WritePixels(0, 0, 4, 4, white);
    }

    private void WritePixels(int x, int y, int width, int height, byte[] pixels)
    {
        for (var row = 0; row < height; row++)
            pixels.AsSpan(row * width * 4, width * 4).CopyTo(_pixels.AsSpan(((y + row) * _side + x) * 4));
        (_firstNewRow, _newRowsEnd) = (Math.Min(_firstNewRow, y), Math.Max(_newRowsEnd, y + height));
    }

    /// <summary>Prepares the texture for drawing. Must be called before anything is drawn with it.</summary>
    /// <param name="isStretched">Whether the texture is stretched, and so has to be filtered. Without filtering, drawing takes half the
    /// time if there is no graphics card.</param>
    public void Prepare(bool isStretched)
    {
        Upload();
        if (isStretched == _isFiltered) return;
        _isFiltered = isStretched;
        Raylib.SetTextureFilter(_texture, isStretched ? TextureFilter.Bilinear : TextureFilter.Point);
    }

    /// <summary>Sends all new rows of the texture at once, because the graphics card has to finish drawing before each change.</summary>
    private void Upload()
    {
        if (_firstNewRow >= _newRowsEnd) return;
        fixed (byte* data = &_pixels[_firstNewRow * _side * 4])
            Raylib.UpdateTextureRec(_texture, new(0, _firstNewRow, _side, _newRowsEnd - _firstNewRow), data);
        (_firstNewRow, _newRowsEnd) = (_side, 0);
    }

    /// <summary>
    /// Finds space for a new image in the texture. If the texture is full, it is cleared, and images that are still in use are added again
    /// when they are drawn.
    /// </summary>
    private (int X, int Y) Allocate(int width, int height)
    {
        if (_x + width + 2 > _side) (_x, _y, _rowHeight) = (2, _y + _rowHeight + 2, 0);
        if (_y + height + 2 > _side)
        {
            _drawQueue();
            Clear();
            _isTooSmall = Clock.FrameNumber <= _lastFullFrame + 1;
            _lastFullFrame = Clock.FrameNumber;
        }
        var place = (_x, _y);
        _x += width + 2;
        _rowHeight = Math.Max(_rowHeight, height);
        return place;
    }

    /// <param name="size">Line height in window pixels.</param>
    public Sprite Get(FontWeight weight, int size, char character)
    {
        if (_glyphs.TryGetValue((weight, size, character), out var known)) return known;
        int code = character;
        var file = Fonts.Get(weight).File;
        GlyphInfo* glyph;
        fixed (byte* data = file) glyph = Raylib.LoadFontData(data, file.Length, size, &code, 1, FontType.Default);
        var image = glyph->Image;
        Sprite letter = default;
        if (image.Data != null && image.Width > 0 && character != ' ')
        {
            var pixels = new byte[image.Width * image.Height * 4];
            Array.Fill(pixels, (byte)255);
            for (var i = 0; i < image.Width * image.Height; i++) pixels[i * 4 + 3] = ((byte*)image.Data)[i];
            var (x, y) = Allocate(image.Width, image.Height);
            WritePixels(x, y, image.Width, image.Height, pixels);
            letter = new(new(x, y, image.Width, image.Height), new(glyph->OffsetX, glyph->OffsetY));
        }
        Raylib.UnloadFontData(glyph, 1);
        return _glyphs[(weight, size, character)] = letter;
    }

    /// <summary>
    /// Returns the dark outline of a letter as a single image, which combines copies of the letter shifted in all eight directions.
    /// </summary>
    /// <param name="reach">Width of the outline in pixels.</param>
    public Sprite GetOutline(FontWeight weight, int size, char character, int reach)
    {
        if (_outlines.TryGetValue((weight, size, character, reach), out var known)) return known;
        var (place, offset) = Get(weight, size, character);
        if (place.Width == 0) return default;
        var (width, height) = ((int)place.Width + 2 * reach, (int)place.Height + 2 * reach);
        var pixels = new byte[width * height * 4];
        Array.Fill(pixels, (byte)255);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                pixels[(y * width + x) * 4 + 3] =
                    (byte)(OutlineOpacity(place, x - reach, y - reach, reach) * 255 + 0.5f);
        var (left, top) = Allocate(width, height);
        WritePixels(left, top, width, height, pixels);
        return _outlines[(weight, size, character, reach)] = new(new(left, top, width, height), offset - new Vector2(reach));
    }

    /// <summary>Returns the opacity of a letter's outline at one pixel. It combines the opacities of all shifted copies.</summary>
    private float OutlineOpacity(Rectangle letter, int x, int y, int reach)
    {
        var open = 1f;
        for (var below = y - reach; below <= y + reach; below += reach)
            for (var beside = x - reach; beside <= x + reach; beside += reach)
                if (below >= 0 && beside >= 0 && below < letter.Height && beside < letter.Width)
                    open *= 1 - _pixels[(((int)letter.Y + below) * _side + (int)letter.X + beside) * 4 + 3] / 255f;
        return 1 - open;
    }

    /// <summary>
    /// Returns the mask for a round corner: the lower right quarter of a disc. If a line width is given, in tenths of a pixel, only the
    /// edge of the disc remains. The blur softens the edge. All other lengths are in window pixels.
    /// </summary>
    public Rectangle Corner(int radius, int ring, int blur)
    {
        if (_corners.TryGetValue((radius, ring, blur), out var known)) return known;
        var side = radius + blur + 1;
        var pixels = new byte[side * side * 4];
        Array.Fill(pixels, (byte)255);
        for (var y = 0; y < side; y++)
            for (var x = 0; x < side; x++)
            {
                var outside = MathF.Sqrt((x + 0.5f) * (x + 0.5f) + (y + 0.5f) * (y + 0.5f)) - radius;
                var strength = blur > 0
                    ? MathF.Pow(1 - Math.Clamp((outside + blur) / (2 * blur), 0, 1), 2.2f)
                    : Math.Clamp(0.5f - outside, 0, 1);
                if (ring > 0) strength = MathF.Min(strength, Math.Clamp(outside + ring / 10f + 0.5f, 0, 1));
                pixels[(y * side + x) * 4 + 3] = (byte)(strength * 255 + 0.5f);
            }
        var (left, top) = Allocate(side, side);
        WritePixels(left, top, side, side, pixels);
        return _corners[(radius, ring, blur)] = new(left, top, side, side);
    }

    public Sprite? FindShape(in VectorShape drawing) => _shapes.TryGetValue(drawing, out var known) ? known : null;

    /// <summary>
    /// Whether a shape has been drawn before, and so is worth storing. While a shape moves or grows, its parameters are never the same
    /// twice.
    /// </summary>
    public bool IsSeenAgain(in VectorShape drawing)
    {
        const int most = 1000;
        if (_seenOnce.Count > most) _seenOnce.Clear();
        return !_seenOnce.Add(drawing);
    }

    public Sprite Add(in VectorShape drawing, Mask mask)
    {
        var (offset, width, height, pixels) = mask.Crop();
        var (x, y) = Allocate(width, height);
        WritePixels(x, y, width, height, pixels);
        return _shapes[drawing] = new(new(x, y, width, height), offset);
    }
}
