using Fenwaith.Net;

namespace Fenwaith.Game;

// Older names of members. New code uses the members behind them.

public partial class BoosterSlotPaneluUI
{
    public Label lblIsVR => RatingLabel;
    public Label lblHeader => NameLabel;
    public Label lblDescr => DescriptionLabel;
    public void OnClickEmptyBooster() => OnClickRemoveButton();
}

public partial class BoosterSlotuUI
{
    public SlotId slotId => Slot;
}

public partial class CommercialController
{
    public void Show() => TakeFreeCoins();
}

public partial class GameResultsManageruUI
{
    public PanelUserRankinguUI panelUserRanking => Rank;

    /// <summary>Reports the result of a clan war to the server again. The server counts each war once.</summary>
    public void SaveBrigadeStats() => BackEnd.WarReports.ReportResult();
}

public partial class LikeRateUsuUI
{
    public Node PriceForRatePanel => RewardDisplay;
    public void HideAll() => Hide();
    public void PostOpenURL(string link, double seconds) => RunAfter(seconds, () => App.OpenLink(link));
}

public partial class PanelCoinsPurchasedDynauUI
{
    public Label TextHeadline => HeadlineLabel;
    public Label TextTransaction => ReasonLabel;

    public void SetDays(int days)
    {
        ShowGoods(UiText.ThankYou, UiText.PurchaseComplete, default);
        PremiumDays.Show(days);
    }
}

public partial class PanelUserRankinguUI
{
    public Label levelNumber => LevelLabel;
    public Label vasksNumber => RemainingPointsLabel;
    public Node levelUp => LevelUpBanner;
    public Speaker countingSound => CountingSound;
}

public partial class ShopItemuUI
{
    public ShopItemState state => State;
    public Product? skuDiscount => DiscountedProduct;
    public Node? normalPrice => RegularPrice;
}

public partial class ShopPanelController
{
    public void SetDiscountPlatinumAccount() => SetPremiumDiscount(isOn: true);
    public void SetNormalPlatinumAccount() => SetPremiumDiscount(isOn: false);
}

public partial class StatisticsController
{
    public Label TankValue => DamageValue;
    public LeaderBoardController leaderboard_panel => Leaderboard;
}

/// <summary>A booster whose effects can also be read directly, without its <see cref="Booster.Kind"/>.</summary>
public sealed class BoosteruUI : Booster
{
    private BoosteruUI(BoosterId id, int tankId) : base(id, tankId) => TankId = tankId;

    public int TankId { get; }

    public static BoosteruUI CreateBooster(BoosterId id, int tankId) => new(id, tankId);

    public float VRcoefToUnlock => Kind.UnlockFraction;
    public float ShellDamageFactor => Kind.DamageFactor;
    public float ArmorFactor => Kind.ArmorFactor;
    public float SpeedFactor => Kind.SpeedFactor;
    public float SniperFieldOfView => Kind.ScopeFieldOfView;
    public int ViewRangeFactor => Kind.ExtraViewRangeMetres;
}

/// <summary>The boosters of one vehicle, with a property for each slot. Slots that don't exist are ignored.</summary>
public sealed class BoosterManagerUUI(int tankId) : VehicleBoosters(tankId)
{
    public int tankId => TankId;
    public TankVR tankVR => new(TankId);
    public WeaponVR weaponVR => new(new TankUpgrades(TankId).MountedWeapons.CannonId);
    public WeaponVR rocketVR => new(Tanks.Get(TankId).DefaultLauncherId);

    public Booster Slot1Booster { get => this[SlotId.slot01]; set => this[SlotId.slot01] = value; }
    public Booster Slot2Booster { get => this[SlotId.slot02]; set => this[SlotId.slot02] = value; }
    public Booster Slot3Booster { get => this[SlotId.slot03]; set => this[SlotId.slot03] = value; }
    public Booster Slot4Booster { get => this[SlotId.slot04]; set => this[SlotId.slot04] = value; }
    public bool isSlot1AutoRefill => IsAutoRefill(SlotId.slot01);
    public bool isSlot2AutoRefill => IsAutoRefill(SlotId.slot02);
    public bool isSlot3AutoRefill => IsAutoRefill(SlotId.slot03);
    public bool isSlot4AutoRefill => IsAutoRefill(SlotId.slot04);

    public Booster? GetSlotBooster(SlotId slot) => Enum.IsDefined(slot) ? this[slot] : null;
    public void SetSlotAutoRefill(SlotId slot, bool isOn)
    {
        if (Enum.IsDefined(slot)) SetAutoRefill(slot, isOn);
    }

    public void SetBoosterToSlot(SlotId slot, Booster booster)
    {
        if (Enum.IsDefined(slot)) this[slot] = booster;
    }

    public void AddToPurchasedList(BoosterId boosterId) => Record.Add(boosterId);
    public bool IsPurchasable(Booster booster) => UserManager.Instance.Wallet.Coins >= booster.Price;
    public bool Purchase(Booster booster) => new BoosterShop(this, UserManager.Instance.Wallet).TryBuy(booster);
    public void AutoRefillSlot(SlotId slot, Booster booster) => new BoosterShop(this, UserManager.Instance.Wallet).Refill(slot, booster);
    public WeaponSettings ApplyWeaponBooster(WeaponSettings settings, Booster booster) => booster.Kind.ApplyTo(settings);
    public TankSettings ApplyBooster(TankSettings settings, Booster booster) => booster.Kind.ApplyTo(settings);

    public static string DaoKey(int tankId) => VehicleKeys.GetBoostersKey(tankId);
    public static string WeaponDaoKey(int weaponId) => WeaponKeys.GetBoostersKey(weaponId);
}

/// <summary>Removes the boosters of a vehicle.</summary>
public sealed class BoosterManager(int tankId)
{
    public static string DaoKey(int tankId) => VehicleKeys.GetBoostersKey(tankId);
    public void DeleteAllBoosters() => UserSettings.Instance.Store.DeleteKey(DaoKey(tankId));
}
