namespace Fenwaith.Game;

/// <summary>Coins, gold, premium battles and a vehicle that the player gets for a purchase or as a reward.</summary>
/// <param name="Vehicle">A vehicle that comes with all its upgrades.</param>
public readonly record struct Goods(int Coins = 0, int Gold = 0, int PremiumBattles = 0, Tank? Vehicle = null)
{
    /// <summary>Adds up two sets of goods. If both contain a vehicle, only the second one is kept.</summary>
    public static Goods operator +(Goods a, Goods b) =>
        new(a.Coins + b.Coins, a.Gold + b.Gold, a.PremiumBattles + b.PremiumBattles, b.Vehicle ?? a.Vehicle);
}

/// <summary>Something that the shop sells, either for gold or, through the platform's store, for real money.</summary>
/// <param name="GoldPrice">Price in gold. 0 if the product costs real money, whose price only the store knows.</param>
public sealed record Product(Sku Sku, ShopTab Page, Goods Goods, int GoldPrice = 0)
{
    private const int DiscountedPricePercent = 80, PriceStep = 50;

    public string Id { get; } = Sku.ToString();

    public bool IsSoldForGold => GoldPrice > 0;

    /// <summary>What an order from the store contains. Old orders for packs of coins have other amounts than today's.</summary>
    public Goods StoreGoods { get; init; } = Goods;

    /// <summary>The same product at a reduced price in gold, rounded down to a multiple of 50.</summary>
    public Product DiscountedProduct => this with { GoldPrice = GoldPrice * DiscountedPricePercent / 100 / PriceStep * PriceStep };

    public bool IsOwned(OwnedVehicles vehicles) => Goods.Vehicle is { } vehicle && vehicles.Contains(vehicle.Id);
}

/// <summary>All products with their prices and contents. The shop, the store, payments and confirmations all use this table.</summary>
public static class Products
{
    public static readonly ImmutableArray<Product> All =
    [
        // The shop's products. Columns:
        //  SKU                        page                    contents                                            price in gold
        new(Sku.gold2800,              ShopTab.Golds,          new(Gold: 2_800)),
        new(Sku.gold7000,              ShopTab.Golds,          new(Gold: 7_000)),
        new(Sku.gold15000,             ShopTab.Golds,          new(Gold: 15_000)),
        new(Sku.gold36000,             ShopTab.Golds,          new(Gold: 36_000)),
        new(Sku.gold78000,             ShopTab.Golds,          new(Gold: 78_000)),

        new(Sku.coins560t,             ShopTab.Coins,          new(Coins: 280_000),                                1_400) { StoreGoods = new(Coins: 560_000) },
        new(Sku.coins1155t,            ShopTab.Coins,          new(Coins: 840_000),                                3_650) { StoreGoods = new(Coins: 1_155_000) },
        new(Sku.coins2420t,            ShopTab.Coins,          new(Coins: 2_800_000),                              11_200) { StoreGoods = new(Coins: 2_420_000) },
        new(Sku.coins6440t,            ShopTab.Coins,          new(Coins: 8_400_000),                              31_350) { StoreGoods = new(Coins: 6_440_000) },
        new(Sku.coins15440t,           ShopTab.Coins,          new(Coins: 28_000_000),                             103_600) { StoreGoods = new(Coins: 15_440_000) },

        new(Sku.platinumbattles30,     ShopTab.PremiumAccount, new(PremiumBattles: 30),                            750),
        new(Sku.platinumbattles90,     ShopTab.PremiumAccount, new(PremiumBattles: 90),                            1_600),
        new(Sku.platinumbattles300,    ShopTab.PremiumAccount, new(PremiumBattles: 300),                           3_750),
        new(Sku.platinumbattles800,    ShopTab.PremiumAccount, new(PremiumBattles: 800),                           7_000),
        new(Sku.platinumbattles5000,   ShopTab.PremiumAccount, new(PremiumBattles: 5_000),                         27_500),
        new(Sku.platinumbattles11000,  ShopTab.PremiumAccount, new(PremiumBattles: 11_000),                        40_000),

        new(Sku.elitedrone04gremlin,   ShopTab.AceTank,        new(Vehicle: Tanks.GremlinELITE)),
        new(Sku.elitedrone05raven,     ShopTab.AceTank,        new(Vehicle: Tanks.RavenELITE)),
        new(Sku.elitedrone08firefly,   ShopTab.AceTank,        new(Vehicle: Tanks.FireflyELITE)),
        new(Sku.elitedrone09rapier,    ShopTab.AceTank,        new(Vehicle: Tanks.RapierELITE)),

        new(Sku.bundlestarterpack,     ShopTab.Bundles,        new(Coins: 55_000, PremiumBattles: 30)),
        new(Sku.bundleoperatorpack,    ShopTab.Bundles,        new(Coins: 1_750_000, PremiumBattles: 300)),
    ];

    /// <summary>Products to ask the store for. It may still deliver old orders for premium battles, now sold for gold.</summary>
    public static IEnumerable<Product> StoreProducts => All.Where(static product => product.Page != ShopTab.Coins);

    public static IEnumerable<Product> GetProducts(ShopTab page) => All.Where(product => product.Page == page);

    /// <summary>Returns how many coins the player gets for any amount of gold. Packs of coins have their own prices.</summary>
    public static int GetCoinsForGold(int gold) => (int)Math.Min((long)gold * StaticIdentifiers.COEF_FOR_COINS, int.MaxValue);
}
