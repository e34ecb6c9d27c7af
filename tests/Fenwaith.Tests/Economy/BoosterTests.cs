using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BoosterTests
{
    private static ProfileStore ProfileStore => UserSettings.Instance.Store;

    [Theory]
    [InlineData("1,6,11,16/1,6,11,16,3/1,1,1,1", 100000, "1,6,11,16/3,1,6,11,16/1,1,1,1", 100000 - 1500 - 1000 - 700 - 1000)]
    [InlineData("1,6,11,16/1,6,11,16,3/1,1,1,1", 2000, "1,0,0,0/3,1/1,1,1,1", 500)]
    [InlineData("2,7,0,0/2,7,13/0,1,0,1", 5000, "0,7,0,0/13,7/0,1,0,1", 3600)]
    [InlineData("6,6,0,0/6/1,1,0,0", 5000, "6,6,0,0/6/1,1,0,0", 3000)]
    public void Battle_uses_up_boosters_and_refills_them_if_there_are_enough_coins(
        string initialRecord, int coins, string finalRecord, int finalCoins)
    {
        using var game = TestGame.StartGame();
        ProfileStore.WriteString("tbs10101", initialRecord);
        UserManager.Instance.Wallet.SetStartBalance(coins, 0);
        var usedBoosters = new UsedBoosters(UserSettings.Instance, UserManager.Instance.Wallet, BackEndManager.Instance);
        usedBoosters.Consume(10101);
        Assert.StartsWith("0,0,0,0/", ProfileStore.ReadString("tbs10101", ""));
        for (var i = 0; i < 2; i++) usedBoosters.Refill();
        Assert.Equal((finalRecord, finalCoins), (ProfileStore.ReadString("tbs10101", ""), UserManager.Instance.Wallet.Coins));
    }

    [Theory]
    [InlineData("", "0,0,0,0//0,0,0,1")]
    [InlineData("6", "6,0,0,0//0,0,0,1")]
    [InlineData("x,7/7,7,0,y/1,0,2", "0,7,0,0/7/1,0,1,1")]
    [InlineData("1,2,3,4,5,6/\\1/1,1,1,1,1/9", "1,2,3,4/1/1,1,1,1")]
    [ExpectsErrors("StringToInt")]
    public void Damaged_booster_record_is_repaired_by_the_next_change(string damagedRecord, string repairedRecord)
    {
        using var game = TestGame.StartGame();
        ProfileStore.WriteString("tbs10101", damagedRecord);
        new VehicleBoosters(10101, UserSettings.Instance).SetAutoRefill(SlotId.slot04, isOn: true);
        Assert.Equal((repairedRecord, repairedRecord), (ProfileStore.ReadString("tbs10101", ""), ProfileStore.ReadString("tbsW-1", "")));
    }

    [Fact]
    public void Boosters_change_the_vehicles_values_in_battle()
    {
        using var game = TestGame.StartGame();
        ProfileStore.WriteString("tbs10101", "3,8,15,19");
        var boosters = new VehicleBoosters(10101, UserSettings.Instance);
        var vehicleSettings = boosters.ApplyBoosters(new()
        {
            HP = 100, shieldHP = 190,
            MaxSpeed = 40, engineSpeed = 40, MaxReverseSpeed = 41,
            ViewRange = 270, SniperFieldOfView = 10,
            flamabilityResist = 1,
        });
        Assert.Equal("115|0|50|51|8.00|278|218|0|0|62|0|0|0|0|0|", vehicleSettings.Serialize());

        Assert.Equal(1.15f, boosters.ApplyWeaponBoosters(new()).ShellDamageFactor);
        boosters[SlotId.slot03] = new Booster(BoosterId.Fuel, 10101);
        Assert.Equal(1, boosters.ApplyBoosters(new()).flamabilityResist);
    }

    [Theory]
    [InlineData(BoosterId.AmmoAP, 10101, 1500)]
    [InlineData(BoosterId.AmmoAP, 10110, 3300)]
    [InlineData(BoosterId.Filter, 10104, 1300)]
    [InlineData(BoosterId.Filter, 99999, 700 + 1600 + 800)]
    [InlineData((BoosterId)21, 10110, 0)]
    [ExpectsErrors("Missing creator for BoosterId: 21")]
    public void Boosters_cost_more_for_stronger_vehicles(BoosterId id, int tankId, int price)
    {
        using var game = TestGame.StartGame();
        Assert.Equal(price, new Booster(id, tankId).Price);
    }

    [Fact]
    public void Better_boosters_are_locked_until_the_vehicle_is_upgraded()
    {
        using var game = TestGame.StartGame();
        new TankUpgrades(10101).PurchaseTank();
        // This booster is unlocked at a tenth of the highest possible rating increase.
        var booster = new Booster(BoosterId.AmmoHE, 10101);
        Assert.True(CreateShop().IsLocked(booster));
        _ = new TankUpgrades(10101) { ProtectionLevel = 10 };
        Assert.False(CreateShop().IsLocked(booster));

        static BoosterShop CreateShop() => new(new(10101, UserSettings.Instance), UserManager.Instance.Wallet, BackEndManager.Instance);
    }
}
