namespace Fenwaith.Game;

/// <summary>
/// A weapon whose barrels fire one after another: the first one when the trigger is pulled, the others after their delays. Each shell flies
/// to where the gun points at that moment. The next volley can't start until the last barrel has fired.
/// </summary>
public partial class MultibarreledWeapon : Weapon
{
    /// <summary>Factor for the delays between the barrels. It is below 1 if upgrades have increased the rate of fire.</summary>
    private float _delayFactor = 1;

    /// <summary>Index of the barrel that fires next. Null between volleys.</summary>
    private int? _nextBarrelIndex;

    /// <summary>All barrels except the first, in the order in which they fire.</summary>
    public IReadOnlyList<Barrel> NextBarrels { get; set; } = [];

    protected override float VolleySeconds => NextBarrels.Count > 0 ? GetDelay(NextBarrels[^1]) : 0;

    public override int ShellsPerVolley => NextBarrels.Count + 1;

    public override void ApplyStats(VehicleStats stats)
    {
        base.ApplyStats(stats);
        AdaptDelays();
    }

    public void AdaptDelays()
    {
        var baseShotsPerMinute = Weapons.Get(WeaponId).StartSettings.ShotsPerMinute;
        _delayFactor = ShotsPerMinute > 0 ? baseShotsPerMinute / ShotsPerMinute : 1;
    }

    public override int NumberBarrels(int firstIndex)
    {
        var nextIndex = base.NumberBarrels(firstIndex);
        foreach (var nextBarrel in NextBarrels) nextBarrel.Index = nextIndex++;
        return nextIndex;
    }

    public override bool TryFire()
    {
        if (!base.TryFire()) return false;
        _nextBarrelIndex = NextBarrels.Count > 0 ? 0 : null;
        return true;
    }

    public override void ReplayShell(int barrelIndex, Vector3 target)
    {
        base.ReplayShell(barrelIndex, target);
        foreach (var nextBarrel in NextBarrels)
            if (nextBarrel.Index == barrelIndex) FireBarrel(nextBarrel, new(target), Clock.Now);
    }

    internal override void Update()
    {
        base.Update();
        if (!CanShoot) _nextBarrelIndex = null;
        while (_nextBarrelIndex is { } index)
        {
            var nextBarrel = NextBarrels[index];
            var dueTime = Reload.LastShotTime + GetDelay(nextBarrel);
            if (Clock.Now < dueTime) return;
            _nextBarrelIndex = index + 1 < NextBarrels.Count ? index + 1 : null;
            if (TryAim(out var target)) FireBarrel(nextBarrel, target, dueTime);
        }
    }

    private float GetDelay(Barrel nextBarrel) => nextBarrel.DelaySeconds * _delayFactor;
}
