namespace Fenwaith.Game;

internal abstract class CarouselItems
{
    public abstract ImmutableArray<string> Paths { get; }

    /// <summary>Index of the item that the vehicle uses, or that the player upgrades next.</summary>
    public abstract int CurrentIndex { get; }
    public virtual bool IsOwned(int index) => true;

    /// <summary>Returns the ID of a cannon, or 0 for other kinds of parts.</summary>
    public virtual int GetWeaponId(int index) => 0;
}

/// <summary>The cannons of a vehicle's league.</summary>
internal sealed class CannonItems(UserSettings profile, int tankId) : CarouselItems
{
    private readonly ImmutableArray<int> _weaponIds = GetCannons(tankId);

    public override ImmutableArray<string> Paths => [.. _weaponIds.Select(Weapons.GetIconPath)];

    /// <summary>Index of the vehicle's cannon, or of its default cannon if none is mounted.</summary>
    public override int CurrentIndex
    {
        get
        {
            var mountedCannonId = new TankUpgrades(tankId).MountedWeapons.CannonId;
            return GetIndex(mountedCannonId > 0 ? mountedCannonId : Tanks.Get(tankId).DefaultCannonId);
        }
    }

    public override bool IsOwned(int index) => profile.OwnedWeapons.Contains(_weaponIds[index]);
    public override int GetWeaponId(int index) => _weaponIds[index];
    public int GetIndex(int weaponId) => Math.Max(_weaponIds.IndexOf(weaponId), 0);

    private static ImmutableArray<int> GetCannons(int tankId)
    {
        var league = Math.Max(Tanks.GetLeague(tankId), 1); // the two lowest leagues use the same cannons
        return [.. Weapons.GetCannonIdsOfLeague(league).OrderBy(Weapons.GetTier)];
    }
}

/// <summary>The upgrade stages of another part of the vehicle.</summary>
internal sealed class StageItems(TankUpgradeEnum kind, int tankId) : CarouselItems
{
    public override ImmutableArray<string> Paths =>
        [.. Enumerable.Range(1, UpgradableItem.StageCount).Select(stage => new UpgradePart(kind, tankId, stage).Path)];

    public override int CurrentIndex => UpgradableItem.Load(kind, tankId, cannonId: 0).Stage - 1;
}
