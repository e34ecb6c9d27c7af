namespace Fenwaith.Game;

/// <summary>The pages of the shop. PremiumAccount sells premium battles, and AceTank elite vehicles.</summary>
public enum ShoppingEnum { Golds, Coins, PremiumAccount, AceTank, Bundles }

/// <summary>Every product ever sold in a store, which uses the names as IDs. Never change one. Nothing uses the numbers.</summary>
public enum Sku
{
    none,
    gold2800, gold7000, gold15000, gold36000, gold78000,
    coins560t, coins1155t, coins2420t, coins6440t, coins15440t,

    // Days of premium, which no store offers any more.
    platinum1d, platinum3d, platinum7d, platinum30d, platinum180d, platinum360d,
    platinum3d_discount = 25, platinum7d_discount, platinum30d_discount, platinum180d_discount, platinum360d_discount,

    bundlestarterpack = 23,
    platinumbattles30 = 30, platinumbattles90, platinumbattles300, platinumbattles800, platinumbattles5000, platinumbattles11000,
    bundleoperatorpack,
    elitedrone04gremlin = 43, elitedrone05raven, elitedrone08firefly, elitedrone09rapier,
}

/// <summary>Coins, gold, premium battles and a vehicle that the player gets for a purchase or as a reward.</summary>
/// <param name="Vehicle">A vehicle that comes with all its upgrades.</param>
public readonly record struct Goods(int Coins = 0, int Golds = 0, int PremiumBattles = 0, Tank? Vehicle = null)
{
    /// <summary>Adds up two sets of goods. If both contain a vehicle, only the second one is kept.</summary>
    public static Goods operator +(Goods a, Goods b) =>
        new(a.Coins + b.Coins, a.Golds + b.Golds, a.PremiumBattles + b.PremiumBattles, b.Vehicle ?? a.Vehicle);
}

/// <summary>Something that the game's shop sells, for gold or through the store for real money.</summary>
/// <param name="GoldPrice">Price in gold, or 0 if the product costs real money.</param>
public sealed record Product(Sku Sku, ShopTab Page, Goods Goods, int GoldPrice = 0)
{
    private const int DiscountedPricePercent = 80, PriceStep = 50;

    public string Id { get; } = Sku.ToString();

    /// <summary>What the player gets for real money. Packs of coins, which used to be sold that way, then contain other amounts.</summary>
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
        new(Sku.gold2800,              ShopTab.Golds,          new(Golds: 2_800)),
        new(Sku.gold7000,              ShopTab.Golds,          new(Golds: 7_000)),
        new(Sku.gold15000,             ShopTab.Golds,          new(Golds: 15_000)),
        new(Sku.gold36000,             ShopTab.Golds,          new(Golds: 36_000)),
        new(Sku.gold78000,             ShopTab.Golds,          new(Golds: 78_000)),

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

    /// <summary>Products in the store. It may still deliver orders for premium battles, which used to be sold for real money.</summary>
    public static IEnumerable<Product> StoreProducts => All.Where(static product => product.Page != ShopTab.Coins);

    public static IEnumerable<Product> GetProducts(ShopTab page) => All.Where(product => product.Page == page);
}
