namespace Fenwaith.Game;

/// <summary>A vehicle that keeps taking damage, for example because it is in magma.</summary>
public sealed partial class DamagedVehicle(VehicleController vehicle, BattleDamage battleDamage)
{
    public const int MinMiddleTier = 4, MinUpperTier = 7;

    public VehicleController vehicle { get; } = vehicle;
    public double LastTimeDamaged { get; set; } = Clock.Now;
    public int MinDamage { get; init; }
    public int MaxDamage { get; init; }

    /// <summary>Damage factor for players who have selected a vehicle of a middle tier.</summary>
    public float MiddleTierFactor { get; init; } = 1;
    /// <summary>Damage factor for players who have selected a vehicle of an upper tier.</summary>
    public float UpperTierFactor { get; init; } = 1;
    public float SecondsBetweenDamage { get; init; }

    public void GenerateDamage()
    {
        if (Clock.Now < LastTimeDamaged + SecondsBetweenDamage) return;
        var factor = Tanks.GetTier(UserSettings.Instance.SelectedTankId) switch
        {
            >= MinUpperTier => UpperTierFactor,
            >= MinMiddleTier => MiddleTierFactor,
            _ => 1,
        };
        var damage = (int)Dice.NextFloat(factor * MinDamage, factor * MaxDamage + 1);
        battleDamage.HitByHazard(vehicle, damage, DamageKind.Magma);
        LastTimeDamaged = Clock.Now;
    }
}
