namespace Fenwaith.Game;

/// <summary>A carousel of items on turntables. It turns until the selected item is in front of the camera.</summary>
public sealed class UpgradeCarousel : Component
{
    private const string TurntablePath = "HANGAR/Turntable";
    private const float MaxItemSpacing = 40, FullCircleDegrees = 360;

    /// <summary>How quickly the carousel turns to the selected item. See <see cref="Smoothing.GetFactor"/>.</summary>
    private const float TurnSpeed = 6;

    /// <summary>The part of the carousel that turns. All items are children of this node.</summary>
    public required Node Ring { get; init; }
    public required float Radius { get; init; }

    private Item[] _items = [];

    private float _itemSpacing; // angle between two items, in degrees
    private float _angle; // current angle of the ring, in degrees

    public int ItemCount => _items.Length;
    public int Index { get; private set; }

    /// <summary>Replaces all items, unless the new ones are the same.</summary>
    public void Fill(ImmutableArray<string> itemPaths)
    {
        if (itemPaths.SequenceEqual(_items.Select(static item => item.Path))) return;
        foreach (var item in _items) item.Turntable?.Node.Destroy();
        _items = [.. itemPaths.Select(static path => new Item(path))];
        _itemSpacing = Math.Min(FullCircleDegrees / itemPaths.Length, MaxItemSpacing);
        foreach (var path in itemPaths) Library.Prepare(path);
    }

    /// <param name="isSmooth">Whether the ring turns to the item in the next frames, instead of jumping there.</param>
    public void MoveToItem(int index, bool isSmooth)
    {
        Index = Math.Clamp(index, 0, Math.Max(ItemCount - 1, 0));
        if (!isSmooth)
        {
            _angle = Index * _itemSpacing;
            Ring.LocalAngles = new(0, _angle, 0);
        }
        for (var i = 0; i < ItemCount; i++) _items[i].Turntable?.IsInFront = i == Index;
    }

    public override void OnFrame()
    {
        if (!Ring.IsLive) return;
        _angle = Smoothing.Lerp(_angle, Index * _itemSpacing, Smoothing.GetFactor(TurnSpeed, Clock.Delta));
        Ring.LocalAngles = new(0, _angle, 0);
        // Loads one item per frame, the nearest first
        for (var distance = 0; distance < ItemCount; distance++)
            if (TryLoadItem(Index + distance) || TryLoadItem(Index - distance)) return;
    }

    /// <summary>Loads an item if its model is ready. Otherwise, the next frame tries again.</summary>
    private bool TryLoadItem(int index)
    {
        if (index < 0 || index >= ItemCount) return false;
        var item = _items[index];
        if (item.Turntable != null || !Library.IsPrepared(item.Path)) return false;
        item.Turntable = CreateTurntable(index, item.Path);
        return item.Turntable != null;
    }

    private Turntable? CreateTurntable(int index, string itemPath)
    {
        if (Library.Find<Template>(TurntablePath)?.Instantiate(Ring).Get<Turntable>() is not { } turntable) return null;
        var (sin, cos) = MathF.SinCos(index * _itemSpacing * MathF.PI / 180);
        turntable.Node.LocalPosition = new(sin * Radius, 0, -cos * Radius);
        turntable.Node.LocalAngles = new(0, -index * _itemSpacing, 0);
        Library.Find<Template>(itemPath)?.Instantiate(turntable.Item);
        turntable.IsInFront = index == Index;
        return turntable;
    }

    private sealed class Item(string path)
    {
        public string Path => path;
        public Turntable? Turntable { get; set; }
    }
}
