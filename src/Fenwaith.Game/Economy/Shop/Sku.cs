namespace Fenwaith.Game;

/// <summary>Every product ever sold in a store, by the ID that the store uses. Never change a name.</summary>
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
