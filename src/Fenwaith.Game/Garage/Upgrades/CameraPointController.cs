namespace Fenwaith.Game;

/// <summary>
/// A carousel of items that can be upgraded: the cannons of the vehicle's league, or the four upgrade stages of another part. It turns
/// until the selected item is in front of the camera. One item is loaded per frame, the nearest first.
/// </summary>
public sealed partial class CameraPointController : Component, IRegistered
{
    private const string TurntablePath = "HANGAR/Turntable";
    private const float TurnSpeed = 6, MaxItemSpacing = 40, FullCircleDegrees = 360;

    public static CameraPointController? Instance => Registry<CameraPointController>.NewestComponent;

    /// <summary>The part of the carousel that turns. All items are children of this node.</summary>
    public required Node Ring { get; init; }

    /// <summary>Radius of the carousel in metres.</summary>
    public required float Radius { get; init; }

    private readonly List<UpgradeUIHub?> _carouselItems = [];
    private ImmutableArray<string> _itemPaths = [];
    private ImmutableArray<int> _weaponIds = [];
    private readonly Dictionary<TankUpgradeEnum, int> _lastViewedIndexes = [];
    private TankUpgradeEnum _kind;
    private float _itemSpacing, _angle;

    /// <summary>The vehicle whose upgrades are on the carousel.</summary>
    public int TankId { get; private set; }
    public int Index { get; private set; }
    public int ItemCount => _itemPaths.Length;

    /// <summary>Id of the cannon at the front of the carousel. 0 if the carousel shows another kind of part.</summary>
    public int ActualWeaponID => _weaponIds.IsEmpty ? 0 : _weaponIds[Index];

    /// <summary>
    /// Index of the item of this kind that the player last viewed for this vehicle. Null if they don't own the item, so that they don't buy
    /// a cannon by accident when they want to upgrade one.
    /// </summary>
    public int? LastViewedIndex => _lastViewedIndexes.TryGetValue(_kind, out var index) && IsOwned(index) ? index : null;

    private bool IsOwned(int index) => _weaponIds.IsEmpty || UserSettings.Instance.OwnedWeapons.Contains(_weaponIds[index]);

    public void ForgetLastViewedItem(TankUpgradeEnum kind) => _lastViewedIndexes.Remove(kind);

    /// <summary>Fills the carousel with the cannons of a vehicle's league.</summary>
    public void ShowWeapons(int tankId)
    {
        var league = Math.Max(Tanks.GetLeague(tankId), 1); // the two lowest leagues use the same cannons
        _weaponIds = [.. Weapons.GetCannonsOfLeague(league).OrderBy(Weapons.GetTier)];
        Fill(TankUpgradeEnum.Weapon, tankId, [.. _weaponIds.Select(Weapons.GetIconPath)]);
    }

    /// <summary>Fills the carousel with the upgrade stages of a part that isn't a cannon.</summary>
    public void ShowStages(TankUpgradeEnum kind, int tankId)
    {
        _weaponIds = [];
        Fill(kind, tankId, [.. Enumerable.Range(1, UpgradableItem.StageCount).Select(GetPath)]);

        string GetPath(int stage) => string.Create(CultureInfo.InvariantCulture, $"UPGRADES/{kind}/{tankId}/{stage}");
    }

    public int GetWeaponIndex(int weaponId) => Math.Max(_weaponIds.IndexOf(weaponId), 0);

    public void MoveToItem(int index, bool isSmooth = true)
    {
        _lastViewedIndexes[_kind] = Index = Math.Clamp(index, 0, ItemCount - 1);
        if (!isSmooth) Ring.LocalAngles = new(0, _angle = Index * _itemSpacing, 0);
        for (var i = 0; i < _carouselItems.Count; i++) _carouselItems[i]?.IsInFront = i == Index;
    }

    private void Fill(TankUpgradeEnum kind, int tankId, ImmutableArray<string> itemPaths)
    {
        if (tankId != TankId) _lastViewedIndexes.Clear();
        (_kind, TankId) = (kind, tankId);
        if (itemPaths.SequenceEqual(_itemPaths)) return;
        foreach (var carouselItem in _carouselItems) carouselItem?.Node.Destroy();
        _carouselItems.Clear();
        _carouselItems.AddRange(new UpgradeUIHub?[itemPaths.Length]);
        _itemPaths = itemPaths;
        _itemSpacing = Math.Min(FullCircleDegrees / itemPaths.Length, MaxItemSpacing);
        foreach (var path in itemPaths) Library.Prepare(path);
    }

    public override void OnFrame()
    {
        if (!Ring.IsLive) return;
        _angle = Smoothing.Lerp(_angle, Index * _itemSpacing, Smoothing.GetFactor(TurnSpeed, Clock.Delta));
        Ring.LocalAngles = new(0, _angle, 0);
        for (var distance = 0; distance < ItemCount; distance++)
            if (TryLoadItem(Index + distance) || TryLoadItem(Index - distance)) return;
    }

    private bool TryLoadItem(int index)
    {
        if (index < 0 || index >= ItemCount) return false;
        if (_carouselItems[index] != null || !Library.IsPrepared(_itemPaths[index])) return false;
        if (Library.Find<Template>(TurntablePath)?.Instantiate(Ring) is not { } turntable) return false;
        if (turntable.Get<UpgradeUIHub>() is not { } carouselItem) return false;
        var (sin, cos) = MathF.SinCos(index * _itemSpacing * MathF.PI / 180);
        turntable.LocalPosition = new(sin * Radius, 0, -cos * Radius);
        turntable.LocalAngles = new(0, -index * _itemSpacing, 0);
        Library.Find<Template>(_itemPaths[index])?.Instantiate(carouselItem.Item);
        carouselItem.IsInFront = index == Index;
        _carouselItems[index] = carouselItem;
        return true;
    }
}
