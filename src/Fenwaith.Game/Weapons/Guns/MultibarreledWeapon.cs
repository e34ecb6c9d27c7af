namespace Fenwaith.Game;

/// <summary>
/// A weapon whose barrels fire one after another: the first one when the trigger is pulled, the others after their delays. Each shell flies
/// to where the gun points at that moment. The next volley can't start until the last barrel has fired.
/// </summary>
public class MultibarreledWeapon : Weapon
{
    /// <summary>Factor for the delays between the barrels. It is below 1 if upgrades have increased the rate of fire.</summary>
    private float _delayFactor = 1;
    private int _barrelsToFire;

    /// <summary>All barrels except the first, in the order in which they fire.</summary>
    public IReadOnlyList<Barrel> nextBarrels { get; set; } = [];

    protected override float VolleySeconds => nextBarrels.Count > 0 ? GetBarrelDelay(nextBarrels[^1]) : 0;

    public override void ApplyStats(VehicleStats stats)
    {
        base.ApplyStats(stats);
        SetDelay();
    }

    /// <summary>Adapts the delays between the barrels to the rate of fire.</summary>
    public void SetDelay()
    {
        var baseShotsPerMinute = Weapons.Get(WeaponId).StartSettings.ShotsPerMinute;
        _delayFactor = shotsPerMinute > 0 ? baseShotsPerMinute / shotsPerMinute : 1;
    }

    public override int GetShots() => nextBarrels.Count + 1;

    public override int SetBarrelIndex(int index)
    {
        index = base.SetBarrelIndex(index);
        foreach (var nextBarrel in nextBarrels) nextBarrel.barrelIndex = index++;
        return index;
    }

    public override void FireShell()
    {
        if (TryFire()) _barrelsToFire = nextBarrels.Count;
    }

    public override void ReplayShell(int barrelIndex, Vector3 target)
    {
        base.ReplayShell(barrelIndex, target);
        foreach (var nextBarrel in nextBarrels)
            if (nextBarrel.barrelIndex == barrelIndex) Shoot(nextBarrel, new(target), Clock.Now);
    }

    internal override void Update()
    {
        base.Update();
        if (!CanShoot) _barrelsToFire = 0;
        while (_barrelsToFire > 0)
        {
            var nextBarrel = nextBarrels[^_barrelsToFire];
            var dueTime = Reload.LastShotTime + GetBarrelDelay(nextBarrel);
            if (Clock.Now < dueTime) return;
            _barrelsToFire--;
            if (TryFindTarget(out var target)) Shoot(nextBarrel, target, dueTime);
        }
    }

    private float GetBarrelDelay(Barrel nextBarrel) => nextBarrel.timeDelay * _delayFactor;
}
