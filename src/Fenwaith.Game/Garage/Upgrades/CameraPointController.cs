namespace Fenwaith.Game;

/// <summary>
/// Chooses the items on the carousel behind the upgrade page: the cannons of the vehicle's league, or the upgrade stages of another part.
/// </summary>
public sealed partial class CameraPointController : Component, IRegistered
{
    public static CameraPointController? Instance => Registry<CameraPointController>.NewestComponent;

    public required UpgradeCarousel Carousel { get; init; }

    private readonly Dictionary<TankUpgradeEnum, int> _lastViewedIndexes = [];
    private ImmutableArray<int> _weaponIds = [];
    private TankUpgradeEnum _kind;

    /// <summary>The vehicle whose upgrades are on the carousel.</summary>
    public int TankId { get; private set; }
    public int Index => Carousel.Index;
    public int ItemCount => Carousel.ItemCount;

    /// <summary>Id of the cannon at the front of the carousel. 0 if the carousel shows another kind of part.</summary>
    public int ActualWeaponID => _weaponIds.IsEmpty ? 0 : _weaponIds[Index];

    /// <summary>
    /// Fills the carousel with the items of a kind. Moves to the one that the player last viewed for this vehicle. If they don't own it,
    /// moves to the current one instead, so that they don't buy a cannon by accident when they want to upgrade one.
    /// </summary>
    public void ShowItems(TankUpgradeEnum kind, int tankId)
    {
        if (tankId != TankId) _lastViewedIndexes.Clear();
        (_kind, TankId) = (kind, tankId);
        _weaponIds = kind == TankUpgradeEnum.Weapon ? GetCannons(tankId) : [];
        Carousel.Fill(kind == TankUpgradeEnum.Weapon
            ? [.. _weaponIds.Select(Weapons.GetIconPath)]
            : [.. Enumerable.Range(1, UpgradableItem.StageCount).Select(stage => new UpgradePart(kind, tankId, stage).Path)]);
        var canShowLastViewed = _lastViewedIndexes.TryGetValue(kind, out var lastViewedIndex) && IsOwned(lastViewedIndex);
        MoveToItem(canShowLastViewed ? lastViewedIndex : GetCurrentIndex(), isSmooth: false);
    }

    private static ImmutableArray<int> GetCannons(int tankId)
    {
        var league = Math.Max(Tanks.GetLeague(tankId), 1); // the two lowest leagues use the same cannons
        return [.. Weapons.GetCannonsOfLeague(league).OrderBy(Weapons.GetTier)];
    }

    private bool IsOwned(int index) => _weaponIds.IsEmpty || UserSettings.Instance.OwnedWeapons.Contains(_weaponIds[index]);

    /// <summary>
    /// Returns the index of the vehicle's cannon, or of its default cannon if none is mounted. For other parts, returns the index of the
    /// stage that contains the next level.
    /// </summary>
    private int GetCurrentIndex()
    {
        if (_kind != TankUpgradeEnum.Weapon) return new UpgradableItem(_kind, TankId, cannonId: 0).Stage - 1;
        var mountedCannonId = new TankUpgrades(TankId).WeaponPrimaryID;
        return GetWeaponIndex(mountedCannonId > 0 ? mountedCannonId : Tanks.Get(TankId).DefaultPrimaryWeapon);
    }

    private int GetWeaponIndex(int weaponId) => Math.Max(_weaponIds.IndexOf(weaponId), 0);

    public void MoveToWeapon(int weaponId) => MoveToItem(GetWeaponIndex(weaponId), isSmooth: false);

    public void MoveToItem(int index, bool isSmooth = true)
    {
        Carousel.MoveToItem(index, isSmooth);
        _lastViewedIndexes[_kind] = Index;
    }

    public void ForgetLastViewedItem(TankUpgradeEnum kind) => _lastViewedIndexes.Remove(kind);
}
