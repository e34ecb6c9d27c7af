namespace Fenwaith.Game;

/// <summary>Chooses the items on the carousel: the cannons of the vehicle's league, or the upgrade stages of another part.</summary>
public class CarouselSelection : Component, IRegistered
{
    public required UserSettings Profile { get; init; }
    public required UpgradeCarousel Carousel { get; init; }

    private readonly Dictionary<TankUpgradeEnum, int> _lastViewedIndexes = [];
    private CarouselItems? _items;
    private TankUpgradeEnum _kind;

    public int TankId { get; private set; }
    public int Index => Carousel.Index;
    public int ItemCount => Carousel.ItemCount;

    /// <summary>Id of the cannon at the front of the carousel. 0 if the carousel shows another kind of part.</summary>
    public int CannonId => _items?.GetWeaponId(Index) ?? 0;

    /// <summary>
    /// Fills the carousel with the items of a kind. Moves to the one that the player last viewed for this vehicle. If they don't own it,
    /// moves to the current one instead, so that they don't buy a cannon by accident when they want to upgrade one.
    /// </summary>
    public void ShowItems(TankUpgradeEnum kind, int tankId)
    {
        if (tankId != TankId) _lastViewedIndexes.Clear();
        _kind = kind;
        TankId = tankId;
        _items = kind == TankUpgradeEnum.Weapon ? new CannonItems(Profile, tankId) : new StageItems(kind, tankId);
        Carousel.Fill(_items.Paths);
        var canShowLastViewed = _lastViewedIndexes.TryGetValue(kind, out var lastViewedIndex) && _items.IsOwned(lastViewedIndex);
        MoveToItem(canShowLastViewed ? lastViewedIndex : _items.CurrentIndex, isSmooth: false);
    }

    /// <summary>Moves to a cannon. Does nothing if the carousel shows another kind of part.</summary>
    public void MoveToCannon(int cannonId)
    {
        if (_items is CannonItems cannons) MoveToItem(cannons.GetIndex(cannonId), isSmooth: false);
    }

    public void MoveToItem(int index, bool isSmooth = true)
    {
        Carousel.MoveToItem(index, isSmooth);
        _lastViewedIndexes[_kind] = Index;
    }

    public void ForgetLastViewedItem(TankUpgradeEnum kind) => _lastViewedIndexes.Remove(kind);
}
