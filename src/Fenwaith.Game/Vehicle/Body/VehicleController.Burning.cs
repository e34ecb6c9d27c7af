namespace Fenwaith.Game;

// A fire is seen by everybody; only the machine that simulates the vehicle lets it do harm and puts it out.
public partial class VehicleController
{
    private double lastBurnHitTime, startBurningTime;
    private int hitIterator;

    public bool Burning { get; set; }
    public Node? BurningEffect { get; set; }

    /// <summary>Heard and seen when a vehicle that resists fire puts it out.</summary>
    public Node? BurningResistAudio { get; set; }
    public Node? BurningResistEffect { get; set; }
    public float burnResistAudioDelay { get; set; } = 2;
    public float burnResistEffectDelay { get; set; } = 2;

    public float MaxBurnTimeInSeconds { get; set; } = 5;

    /// <summary>Seconds between two burns.</summary>
    public float BurnHitDelay { get; set; } = 0.25f;

    /// <summary>Percent of all hit points that the first burn takes; the last ones take next to nothing.</summary>
    public int MaxBurnDamage { get; set; } = 2;

    /// <summary>So many burns a resisting vehicle takes.</summary>
    public int hitByResistCount { get; set; } = 2;

    public void StartBurnVehicle()
    {
        if (Burning) return;
        if (BurningEffect != null) BurningEffect.IsOn = true;
        Burning = true;
        if (IsLocal) startBurningTime = Clock.Now;
    }

    public void StopBurnVehicle()
    {
        if (!Burning) return;
        (Burning, lastBurnHitTime, hitIterator) = (false, 0, 0);
        if (BurningEffect != null) BurningEffect.IsOn = false;
        if (!FlamabilityResist) return;
        ShowFor(burnResistAudioDelay, BurningResistAudio);
        ShowFor(burnResistEffectDelay, BurningResistEffect);
    }

    public void DoBurnAction()
    {
        if (!Burning || !IsLocal) return;
        var (now, end) = (Clock.Now, startBurningTime + MaxBurnTimeInSeconds);
        if (IsDestroyed || now >= end || (FlamabilityResist && hitIterator >= hitByResistCount))
        {
            StopBurnVehicle();
            gameManager?.StopBurning(this); // also of a wreck, or it would burn on for the others
            return;
        }
        if (now < lastBurnHitTime + BurnHitDelay) return;
        lastBurnHitTime = now;
        gameManager?.TankBurning(this, (int)((end - now) / MaxBurnTimeInSeconds * (MaxBurnDamage / 100f * _maxHP)));
        hitIterator++;
    }

    private void ShowFor(float seconds, Node? thing)
    {
        if (thing == null) return;
        if (!IsCulled) thing.IsOn = true;
        After(seconds, () => thing.IsOn = false);
    }
}
