namespace Fenwaith.Platform;

/// <summary>A texture that collects images. When it is full, it is cleared, and filled again as needed.</summary>
internal sealed unsafe class AtlasTexture
{
    private const int DefaultSize = 2048, MaxSize = 4096;
    private const int BytesPerPixel = 4;

    /// <summary>Size of the white square in the texture's corner, from which plain areas are drawn.</summary>
    private const int WhiteAreaSize = 4;

    private readonly Action _forgetImages;
    private byte[] _pixels = [];
    private ImageRows _imageRows;
    private Texture2D _texture;
    private int _size;
    private bool _isFiltered; // whether the graphics card filters the texture. It doesn't filter a new one.

    private long _lastFullFrame; // the last frame in which the texture was full
    private bool _isTooSmall; // whether the images that are shown at the same time don't fit

    // The rows that haven't been sent to the graphics card yet: from the first one up to, but not including, the end.
    private int _firstNewRow, _newRowsEnd;

    /// <param name="forgetImages">Draws and forgets all images. Called before the texture is cleared.</param>
    public AtlasTexture(Action forgetImages)
    {
        _forgetImages = forgetImages;
        Create(DefaultSize);
    }

    public uint Id => _texture.Id;
    public Vector2 WhitePixel => ToTextureCoordinates(WhiteAreaSize / 2, WhiteAreaSize / 2);

    public Vector2 ToTextureCoordinates(float x, float y) => new Vector2(x, y) / _size;

    /// <summary>Enlarges the texture if it is too small. No quads may be queued, because they refer to it.</summary>
    public void GrowIfNeeded()
    {
        if (_isTooSmall && _size < MaxSize)
        {
            _forgetImages();
            Raylib.UnloadTexture(_texture);
            Create(2 * _size);
        }
        _isTooSmall = false;
    }

    /// <summary>Adds an image, and returns the part of the texture that it takes up.</summary>
    public Rectangle Add(MaskImage image)
    {
        if (!_imageRows.TryFindSpace(image.Width, image.Height))
        {
            _forgetImages();
            StartOver();
            _isTooSmall = Clock.FrameNumber <= _lastFullFrame + 1; // full twice within two frames
            _lastFullFrame = Clock.FrameNumber;
        }
        var (x, y) = _imageRows.Place(image.Width, image.Height);
        CopyPixels(image, x, y);
        return new(x, y, image.Width, image.Height);
    }

    public float GetOpacity(int x, int y) => _pixels[GetOffset(x, y) + 3] / 255f;

    /// <summary>Sends new images to the graphics card. Call this before drawing with the texture.</summary>
    /// <param name="isFilteringNeeded">Whether to filter the texture, which is slow without a graphics card.</param>
    public void Prepare(bool isFilteringNeeded)
    {
        UploadNewRows();
        if (isFilteringNeeded == _isFiltered) return;
        _isFiltered = isFilteringNeeded;
        Raylib.SetTextureFilter(_texture, isFilteringNeeded ? TextureFilter.Bilinear : TextureFilter.Point);
    }

    private void Create(int size)
    {
        _size = size;
        _isFiltered = false;
        MarkAllAsUploaded();
        _pixels = new byte[size * size * BytesPerPixel];
        _texture = OpenGl.LoadTexture(_pixels, size, size);
        StartOver();
    }

    private void StartOver()
    {
        _imageRows = new(_size, reservedCorner: 2 * WhiteAreaSize);
        var whiteArea = new MaskImage(WhiteAreaSize, WhiteAreaSize);
        CopyPixels(whiteArea, 0, 0);
    }

    private void CopyPixels(MaskImage image, int x, int y)
    {
        var rowBytes = image.Width * BytesPerPixel;
        for (var row = 0; row < image.Height; row++)
            image.Pixels.AsSpan(row * rowBytes, rowBytes).CopyTo(_pixels.AsSpan(GetOffset(x, y + row)));
        _firstNewRow = Math.Min(_firstNewRow, y);
        _newRowsEnd = Math.Max(_newRowsEnd, y + image.Height);
    }

    private int GetOffset(int x, int y) => (y * _size + x) * BytesPerPixel;

    /// <summary>Sends all new rows to the graphics card at once, because each change takes time.</summary>
    private void UploadNewRows()
    {
        if (_firstNewRow >= _newRowsEnd) return;
        fixed (byte* data = &_pixels[GetOffset(0, _firstNewRow)])
            Raylib.UpdateTextureRec(_texture, new(0, _firstNewRow, _size, _newRowsEnd - _firstNewRow), data);
        MarkAllAsUploaded();
    }

    private void MarkAllAsUploaded() => (_firstNewRow, _newRowsEnd) = (_size, 0);
}
