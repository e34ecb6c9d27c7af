global using ShopTab = Fenwaith.Game.ShoppingEnum;

namespace Fenwaith.Game;

// Older names of classes and members. New code uses the classes and members behind them.

/// <summary>The pages of the shop. PremiumAccount sells premium battles, and AceTank elite vehicles.</summary>
public enum ShoppingEnum { Golds, Coins, PremiumAccount, AceTank, Bundles }

public sealed record AchievementuUI(int Number, AchievementType Type, int Goal) : Achievement(Number, Type, Goal);

public partial record Achievement
{
    public int Order => Number;
    public int MaxSteps => Goal;
    public Phrase QuestName => Name;
    public Phrase QuestText => GoalText;
    public int Reward => Coins;
    public int RewardGold => Gold;
}

public sealed class AchievementuUIList : AchievementList;

public partial class AchievementList
{
    public int GetAchievementCount() => _achievements.Length;
    public Achievement GetAchievement(int order) => Get(order);
    public void SetAchievementGoldAndCoin(int order, int gold, int coins) => SetReward(order, gold, coins);
}

public partial class AchievementController
{
    public void Setup() => FetchRewardsAndUpdate();
    public static void DoAchievementStep() => UpdateProgress();
    public static void ResetFullUpgrade() => CreateTracker().ResetToFirstUpgradeAchievement();
}

public sealed class BoosterSlotPaneluUI : BoosterPage
{
    public static BoosterSlotPaneluUI? Instance => Registry<BoosterSlotPaneluUI>.NewestComponent;

    public Label lblIsVR => RatingLabel;
    public Label lblHeader => NameLabel;
    public Label lblDescr => DescriptionLabel;
    public void OnClickEmptyBooster() => OnClickRemoveButton();
}

public sealed class BoosterSlotuUI : BoosterSlotView
{
    public SlotId slotId => Slot;
}

public sealed class BoosterUI : BoosterTile;

public sealed class CommercialController : FreeCoinsOffer
{
    public bool InQuitProces => IsQuitting;
    public void Show() => TakeFreeCoins();
    public void ShowFreecoinsBattle() => Offer();
}

public sealed record CommercialSettings(string GameId, string ChanceKey) : PromotedGame(GameId, ChanceKey)
{
    public static PromotedGame? Draw() => ChooseRandom();
}

public sealed class GameResultsManageruUI : ResultsPage
{
    public LevelProgressPanel panelUserRanking => Rank;

    /// <summary>Reports the result of a clan war to the server again. The server counts each war once.</summary>
    public void SaveBrigadeStats() => BackEnd.WarReports.ReportResult();
}

/// <summary>See <see cref="Checkout"/>.</summary>
public static class IAPManager
{
    public static void InitializePurchasing() => Checkout.Instance.ConnectToStore();
    public static void RestorePurchases() => Checkout.Instance.RestorePurchases();
    public static void BuyProductByProductId(Product product) => Checkout.Instance.Buy(product);

    /// <summary>Buys a product by its ID. The store refuses it if it is no longer sold.</summary>
    public static void BuyProductByProductId(Sku sku) =>
        Checkout.Instance.Buy(Products.All.FirstOrDefault(product => product.Sku == sku) ?? new(sku, ShoppingEnum.Bundles, default));
}

public sealed class LikeRateUsuUI : RatingPrompt
{
    public const int CoinsForRateUs = RewardCoins;
    public Label Reason => ReasonLabel;
    public Node PriceForRatePanel => RewardDisplay;
    public void HideAll() => Hide();
    public void OnClickRateUs() => RateGame();
    public void PostOpenURL(string link, double seconds) => RunAfter(seconds, () => App.OpenLink(link));
}

public sealed class PanelCoinsPurchasedDynauUI : ReceivedGoodsWindow
{
    public AmountRow Golds => Gold;
    public Label TextHeadline => HeadlineLabel;
    public Label TextTransaction => ReasonLabel;

    public void SetDays(int days)
    {
        ShowGoods(UiText.ThankYou, UiText.PurchaseComplete, default);
        PremiumDays.Show(days);
    }
}

public sealed class PanelUserRankinguUI : LevelProgressPanel
{
    public void Setup(int points) => BeginCounting(points);
    public Label levelNumber => LevelLabel;
    public Label vasksNumber => RemainingPointsLabel;
    public Node levelUp => LevelUpBanner;
    public Speaker countingSound => CountingSound;
}

/// <summary>See also <see cref="RewardedVideos"/>.</summary>
public sealed class RewardedAdsManager : VideoOffer
{
    public static bool IsReady => RewardedVideos.IsReady;
    public static void ShowAd(Action onWatched) => RewardedVideos.Show(onWatched);
}

public sealed class ShopItemuUI : ShopTile
{
    public ShopItemState state => State;
    public Product? skuDiscount => DiscountedProduct;
    public Node? normalPrice => RegularPrice;

    /// <param name="requestedState">Normal or discount. Products that are never discounted ignore it.</param>
    public void Setup(ShopItemState requestedState, OwnedVehicles vehicles, IStore store) =>
        Show(hasDiscount: requestedState == ShopItemState.discount, vehicles, store);
}

public sealed class ShopPanelController : ShopPage
{
    public static ShopPanelController? Instance => Registry<ShopPanelController>.NewestComponent;

    public ExchangeTile ExchangeButton => ExchangeTile;
    public void SetDiscountPlatinumAccount() => SetPremiumDiscount(isOn: true);
    public void SetNormalPlatinumAccount() => SetPremiumDiscount(isOn: false);
}

public partial class StatisticsController
{
    public Label TankValue => DamageValue;
    public LeaderBoardController leaderboard_panel => Leaderboard;
}

public sealed class SwipeAudioController : OwnedVehicleSound;

public partial class Booster
{
    public VectorIcon? SpriteName => Icon;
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
public sealed class BoosterManagerUUI(int tankId) : VehicleBoosters(tankId, UserSettings.Instance)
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

    public void Add(BoosterId booster) => AddOwned(booster);
    public void AddToPurchasedList(BoosterId boosterId) => Record.Add(boosterId);
    private BoosterShop Shop => new(this, UserManager.Instance.Wallet, BackEndManager.Instance);
    public bool IsLocked(Booster booster) => Shop.IsLocked(booster);
    public bool IsPurchasable(Booster booster) => UserManager.Instance.Wallet.Coins >= booster.Price;
    public bool Purchase(Booster booster) => Shop.TryBuy(booster);
    public void AutoRefillSlot(SlotId slot, Booster booster) => Shop.Refill(slot, booster);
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
