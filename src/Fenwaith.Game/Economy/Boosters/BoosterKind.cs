namespace Fenwaith.Game;

/// <summary>IDs of the boosters. They are stored in players' profiles, so never change or reuse one.</summary>
public enum BoosterId
{
    Empty, AmmoAP, AmmoHE, AmmoCM, Ammo4, Ammo5, Armor1, Armor2, Armor3, Armor4, Armor5,
    Filter, Oil, Fuel, Engine4, Engine5, ViewRange1, ViewRange2, ViewRange3, ViewRange4, ViewRange5,
}

/// <summary>What a booster costs and does. An effect of 0 leaves the vehicle's own value unchanged.</summary>
/// <param name="BasePrice">Price in coins for a vehicle of the first tier.</param>
/// <param name="UnlockFraction">The rating that unlocks the booster: 0 is the vehicle's lowest, 1 its highest.</param>
public sealed record BoosterKind(BoosterId Id, string IconName, int BasePrice, float UnlockFraction, Phrase Name)
{
    public float DamageFactor { get; init; } // multiplies the cannon's damage
    public float ArmorFactor { get; init; } // multiplies the vehicle's hit points
    public float SpeedFactor { get; init; } // multiplies the vehicle's maximum speeds

    /// <summary>Whether the booster also puts out fires. Only has an effect together with <see cref="SpeedFactor"/>.</summary>
    public bool PutsOutFires { get; init; }
    public float ScopeFieldOfView { get; init; } // degrees, instead of the vehicle's own zoom
    public int ExtraViewRangeMetres { get; init; }

    public WeaponSettings ApplyTo(WeaponSettings cannon) =>
        DamageFactor > 0 ? cannon with { ShellDamageFactor = DamageFactor } : cannon;

    public TankSettings ApplyTo(TankSettings vehicle)
    {
        if (ArmorFactor > 0)
            vehicle = vehicle with
            {
                SentHitPoints = Multiply(ArmorFactor, vehicle.SentHitPoints),
                HitPoints = Multiply(ArmorFactor, vehicle.HitPoints),
            };
        if (SpeedFactor > 0) vehicle = IncreaseSpeed(vehicle);
        return vehicle with
        {
            ViewRange = vehicle.ViewRange + ExtraViewRangeMetres,
            SniperFieldOfView = ScopeFieldOfView > 0 ? ScopeFieldOfView : vehicle.SniperFieldOfView,
        };
    }

    private TankSettings IncreaseSpeed(TankSettings vehicle)
    {
        var maxSpeed = Multiply(SpeedFactor, vehicle.MaxSpeed);
        return vehicle with
        {
            IsFireResistant = PutsOutFires,
            MaxSpeed = maxSpeed,
            SentSpeed = Multiply(SpeedFactor, maxSpeed), // applies the factor again, but other clients ignore this value
            MaxReverseSpeed = Multiply(SpeedFactor, vehicle.MaxReverseSpeed),
        };
    }

    private static int Multiply(float factor, int value) => (int)MathF.Round(factor * value);
}

/// <summary>A booster for a specific vehicle. It lasts for one battle.</summary>
public partial class Booster
{
    public const int TierExtraPrice = 200, ModernEraExtraPrice = 800;

    public Booster(BoosterId id, int tankId)
    {
        Kind = BoosterKinds.Find(id);
        if (IsEmpty) return;
        var tierExtraPrice = (Tanks.GetTier(tankId) - 1) * TierExtraPrice;
        var eraExtraPrice = Tanks.Get(tankId).IsModernEra ? ModernEraExtraPrice : 0;
        Price = Kind.BasePrice + tierExtraPrice + eraExtraPrice;
    }

    public BoosterKind Kind { get; }
    public BoosterId Id => Kind.Id;
    public bool IsEmpty => Id == BoosterId.Empty;

    public int Price { get; } // coins; higher for vehicles of higher tiers and of the modern era

    /// <summary>The booster's icon. Null if the scene has no <see cref="BoosterSpritesList"/>.</summary>
    public VectorIcon? Icon => BoosterSpritesList.Instance?.Find(Kind.IconName);
}
