namespace Fenwaith.Game;

/// <summary>A booster for a specific vehicle. It lasts for one battle.</summary>
public class Booster
{
    public const int TierExtraPrice = 200, ModernEraExtraPrice = 800;

    public Booster(BoosterId id, int tankId)
    {
        Kind = BoosterKinds.Find(id);
        if (IsEmpty) return;
        var tierSurcharge = (Tanks.GetTier(tankId) - 1) * TierExtraPrice;
        var eraSurcharge = Tanks.Get(tankId).IsModernEra ? ModernEraExtraPrice : 0;
        Price = Kind.Coins + tierSurcharge + eraSurcharge;
    }

    public BoosterKind Kind { get; }
    public BoosterId Id => Kind.Id;
    public bool IsEmpty => Id == BoosterId.Empty;

    /// <summary>Price in coins. It is higher for vehicles of higher tiers and of the modern era.</summary>
    public int Price { get; }

    /// <summary>The booster's icon. Null if the scene has no <see cref="BoosterSpritesList"/>.</summary>
    public VectorIcon? SpriteName => BoosterSpritesList.Instance?.Find(Kind.IconName);
}
