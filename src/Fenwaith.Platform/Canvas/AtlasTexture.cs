namespace Fenwaith.Platform;

/// <summary>A texture to which images are added in rows. When it is full, it is cleared, and filled again as needed.</summary>
internal sealed unsafe class AtlasTexture
{
    private const int DefaultSize = 2048, MaxSize = 4096;

    /// <summary>Free pixels between two images.</summary>
    private const int Gap = 2;

    /// <summary>The first pixels of the texture are a white square of this size, from which plain areas are drawn.</summary>
    private const int WhiteAreaSize = 4;

    private readonly Action _forgetImages;
    private byte[] _pixels = [];
    private Texture2D _texture;
    private int _size, _nextX, _nextY, _rowHeight;
    private bool _isFiltered; // false for a new texture

    /// <summary>The last frame in which the texture was full. If the next one is, too, the texture is too small for the page.</summary>
    private long _lastFullFrame;
    private bool _isTooSmall;

    /// <summary>Range of rows that haven't been sent to the graphics card yet.</summary>
    private int _firstNewRow, _newRowsEnd;

    /// <param name="forgetImages">Called before the texture is cleared, to draw and forget everything that refers to its images.</param>
    public AtlasTexture(Action forgetImages)
    {
        _forgetImages = forgetImages;
        Create(DefaultSize);
    }

    public uint Id => _texture.Id;

    /// <summary>Texture coordinates of a plain white point.</summary>
    public Vector2 WhitePixel => ToTextureCoordinates(WhiteAreaSize / 2, WhiteAreaSize / 2);

    public Vector2 ToTextureCoordinates(float x, float y) => new Vector2(x, y) / _size;

    /// <summary>Enlarges the texture if a page needs that. Only call this while no quads are queued, because they refer to it.</summary>
    public void GrowIfNeeded()
    {
        if (_isTooSmall && _size < MaxSize) Create(2 * _size);
        _isTooSmall = false;
    }

    private void Create(int size)
    {
        if (_size > 0) Raylib.UnloadTexture(_texture);
        _size = size;
        _isFiltered = false;
        ForgetNewRows();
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

    private void Clear()
    {
        _forgetImages();
        (_nextX, _nextY) = (2 * WhiteAreaSize, 0); // the first row begins with the white area
        _rowHeight = 2 * WhiteAreaSize;
        WritePixels(0, 0, WhiteAreaSize, WhiteAreaSize, CreateWhitePixels(WhiteAreaSize, WhiteAreaSize));
    }

    /// <summary>Returns an image of opaque white pixels, for drawing a shape into its opacity.</summary>
    public static byte[] CreateWhitePixels(int width, int height)
    {
        var pixels = new byte[width * height * 4];
        Array.Fill(pixels, (byte)255);
        return pixels;
    }

    /// <summary>Adds an image, and returns its area in the texture.</summary>
    /// <param name="pixels">Red, green, blue and opacity of each pixel.</param>
    public Rectangle Add(int width, int height, byte[] pixels)
    {
        var isRowFull = _nextX + width + Gap > _size;
        if (isRowFull)
        {
            (_nextX, _nextY) = (Gap, _nextY + _rowHeight + Gap);
            _rowHeight = 0;
        }
        var isTextureFull = _nextY + height + Gap > _size;
        if (isTextureFull)
        {
            Clear();
            _isTooSmall = Clock.FrameNumber <= _lastFullFrame + 1;
            _lastFullFrame = Clock.FrameNumber;
        }
        var (x, y) = (_nextX, _nextY);
        WritePixels(x, y, width, height, pixels);
        _nextX += width + Gap;
        _rowHeight = Math.Max(_rowHeight, height);
        return new(x, y, width, height);
    }

    private void WritePixels(int x, int y, int width, int height, byte[] pixels)
    {
        for (var row = 0; row < height; row++)
            pixels.AsSpan(row * width * 4, width * 4).CopyTo(_pixels.AsSpan(((y + row) * _size + x) * 4));
        _firstNewRow = Math.Min(_firstNewRow, y);
        _newRowsEnd = Math.Max(_newRowsEnd, y + height);
    }

    public float GetOpacity(int x, int y) => _pixels[(y * _size + x) * 4 + 3] / 255f;

    /// <summary>Prepares the texture for drawing. Must be called before anything is drawn with it.</summary>
    /// <param name="isStretched">Whether to filter the texture. Without a graphics card, this takes twice as long.</param>
    public void Prepare(bool isStretched)
    {
        UploadNewRows();
        if (isStretched == _isFiltered) return;
        _isFiltered = isStretched;
        Raylib.SetTextureFilter(_texture, isStretched ? TextureFilter.Bilinear : TextureFilter.Point);
    }

    /// <summary>Sends all new rows to the graphics card at once, because each change has to wait for earlier drawing.</summary>
    private void UploadNewRows()
    {
        if (_firstNewRow >= _newRowsEnd) return;
        fixed (byte* data = &_pixels[_firstNewRow * _size * 4])
            Raylib.UpdateTextureRec(_texture, new(0, _firstNewRow, _size, _newRowsEnd - _firstNewRow), data);
        ForgetNewRows();
    }

    /// <summary>Makes the range of new rows empty, so that the next change sets both of its ends.</summary>
    private void ForgetNewRows() => (_firstNewRow, _newRowsEnd) = (_size, 0);
}
