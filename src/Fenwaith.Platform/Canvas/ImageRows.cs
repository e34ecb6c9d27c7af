namespace Fenwaith.Platform;

/// <summary>Finds space for images in a square texture. They stand side by side in rows, which begin at the top.</summary>
/// <param name="reservedCorner">Side of the square in the upper left corner that stays free.</param>
internal struct ImageRows(int textureSize, int reservedCorner)
{
    private const int Gap = 2; // free pixels between two images

    private int _nextX = reservedCorner, _rowTop, _rowHeight = reservedCorner;

    /// <summary>Begins a new row if the image doesn't fit into the current one. Returns false if the texture is full.</summary>
    public bool TryFindSpace(int width, int height)
    {
        var isRowFull = _nextX + width + Gap > textureSize;
        if (isRowFull)
        {
            _nextX = Gap;
            _rowTop += _rowHeight + Gap;
            _rowHeight = 0;
        }
        return _rowTop + height + Gap <= textureSize;
    }

    public (int X, int Y) Place(int width, int height)
    {
        var position = (_nextX, _rowTop);
        _nextX += width + Gap;
        _rowHeight = Math.Max(_rowHeight, height);
        return position;
    }
}
