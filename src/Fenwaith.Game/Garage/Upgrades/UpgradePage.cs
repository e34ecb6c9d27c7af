namespace Fenwaith.Game;

/// <summary>The page for upgrading a part of a vehicle. The carousel behind it shows cannons or stages.</summary>
public class UpgradePage : HangarPage
{
    private TankUpgradeEnum _kind = TankUpgradeEnum.Weapon;

    /// <summary>The displayed item and stage. Null before the page is first opened.</summary>
    private ViewedUpgrade? _upgrade;

    public required HangarParts Hangar { get; init; }
    public required GarageShop Shop { get; init; }
    public required UserSettings Profile { get; init; }
    public GarageNavigation Navigation { get; init; } = new();

    /// <summary>One marker for each kind of part. Only the marker of the displayed kind is shown.</summary>
    public required IReadOnlyDictionary<TankUpgradeEnum, Node> KindMarkers { get; init; }
    public required UpgradeTitle Title { get; init; }
    public required UpgradeLevels Levels { get; init; }
    public required UpgradeComparison Comparison { get; init; }
    public required UpgradeClock UpgradeClock { get; init; }
    public required GarageOffer Offer { get; init; }
    public required CannonButtons CannonButtons { get; init; }
    public required PagerView Pager { get; init; }
    public required Speaker UpgradeDoneAudio { get; init; }

    public event Action<UpgradableItem>? StageCompleted;

    /// <summary>Whether the displayed part is being upgraded. The player can then only finish the upgrade early.</summary>
    public bool IsShowingRunningUpgrade => IsOpen && _upgrade is { Item.IsUpgrading: true };

    private int TankId => Profile.SelectedTankId;
    private CarouselSelection Carousel => Hangar.Upgrades;
    private UpgradableItem Item => _upgrade!.Item;

    /// <summary>Shows the item of this kind that the player last viewed, or else the vehicle's current one.</summary>
    public void Open(TankUpgradeEnum kind)
    {
        _kind = kind;
        Carousel.ShowItems(kind, TankId);
        if (IsOpen) Refresh();
        else Open();
    }

    public void ShowCannon(int cannonId)
    {
        Open(TankUpgradeEnum.Weapon);
        Carousel.MoveToCannon(cannonId);
        Refresh();
    }

    protected override void OnOpened() => Hangar.Display.Show(HangarView.Upgrades);

    /// <param name="direction">1 for the next item on the carousel, -1 for the previous one.</param>
    public void SwitchItem(int direction)
    {
        Carousel.MoveToItem(Carousel.Index + direction);
        Refresh();
    }

    /// <summary>Shows the item at the front of the carousel, and first completes its upgrade if the time is up.</summary>
    protected override void ShowValues()
    {
        // The player may have selected another vehicle on another device.
        if (Carousel.TankId != TankId) Carousel.ShowItems(_kind, TankId);
        var item = UpgradableItem.Load(_kind, TankId, cannonId: Carousel.CannonId);
        if (item.TryCompleteUpgrade()) CelebrateLevel(item); // may turn the carousel to the next stage
        // For parts other than cannons, the carousel shows the stages.
        _upgrade = new(item, Stage: item.IsCannon ? item.Stage : Carousel.Index + 1);
        Show(_upgrade);
    }

    private void Show(ViewedUpgrade upgrade)
    {
        foreach (var (kind, marker) in KindMarkers) marker.IsOn = kind == _kind;
        Pager.Show(Carousel.ItemCount, Carousel.Index);
        Title.Show(upgrade);
        Levels.Show(upgrade.Item.Level);
        Comparison.Show(upgrade, GetVehicleRating(upgrade.Item));
        CannonButtons.Show(upgrade.Item);
        UpgradeClock.Show(upgrade.Item, canStart: upgrade.ContainsNextLevel);
        ShowOffer(upgrade);
    }

    private float GetVehicleRating(UpgradableItem item)
    {
        var rating = new VehicleRating(Profile, TankId);
        return item.IsCannon ? rating.GetWithCannon(item.Id) : rating.Value;
    }

    /// <summary>Offers the player what they have to do next to upgrade the item.</summary>
    private void ShowOffer(ViewedUpgrade upgrade)
    {
        var item = upgrade.Item;
        switch (upgrade.NextStep)
        {
            case UpgradeStep.BuyOrMountCannon:
                Offer.ShowCannon(item.Id, onMount: MountCannon, onBuy: BuyCannon);
                break;
            case UpgradeStep.CompletePreviousStage:
                Offer.ShowRefusal(UiText.FinishLevelFirst.Format(upgrade.Stage - 1));
                break;
            case UpgradeStep.Nothing:
                Offer.Hide();
                break;
            case UpgradeStep.UnlockStage:
                Offer.ShowCoinPrice(
                    UiText.UnlockLevel, item.StagePrice, () => RefreshAfter(item.TryUnlockStage(upgrade.Stage)));
                break;
            case UpgradeStep.StartUpgrade:
                Offer.ShowCoinPrice(UiText.Upgrade, item.Price, StartUpgrade);
                break;
            case UpgradeStep.FinishUpgrade when UpgradeVideo.IsOffered(item):
                var offerText = $"{UiText.FinishNow}: {UiText.ForFree}";
                Offer.ShowAction(offerText, () => UpgradeVideo.Watch(item, OnUpgradeFinished));
                break;
            case UpgradeStep.FinishUpgrade:
                Offer.ShowGoldPrice(UiText.FinishNow, item.Timer.GoldPriceToFinish, FinishForGold);
                break;
        }
    }

    public override void OnFrame()
    {
        base.OnFrame();
        if (!IsOpen || _upgrade is not { Item.IsUpgrading: true } upgrade) return;
        if (upgrade.Item.Timer.TimeLeft == TimeSpan.Zero) Refresh(); // the upgrade has ended
        else if (UpgradeClock.UpdateCountdown(upgrade.Item)) ShowOffer(upgrade); // the gold price depends on the time left
    }

    // What the player can do with the displayed item

    public void StartUpgrade() => RefreshAfter(Item.TryStartUpgrade());

    private void RefreshAfter(bool wasSuccessful)
    {
        if (!wasSuccessful) MenuSounds.PlayError();
        Refresh();
    }

    public void FinishForGold() => OnUpgradeFinished(Item, Item.TryFinishForGold());

    private void OnUpgradeFinished(UpgradableItem item, bool wasSuccessful)
    {
        if (wasSuccessful) CelebrateLevel(item);
        Refresh();
    }

    /// <summary>Celebrates a new level. If it completes a stage, also turns the carousel to the next stage.</summary>
    public void CelebrateLevel(UpgradableItem item)
    {
        if (!UpgradeDoneAudio.IsPlaying) UpgradeDoneAudio.Play(); // several upgrades may end at once
        if (!item.IsStageComplete) return;
        StageCompleted?.Invoke(item);
        if (item.Kind != _kind)
        {
            Carousel.ForgetLastViewedItem(item.Kind);
            return;
        }
        Levels.PlayStageEffect(item.Level);
        if (!item.IsCannon) Carousel.MoveToItem(item.Stage - 1);
    }

    public void BuyCannon()
    {
        var cannonId = Item.Id;
        if (Shop.TryBuyWeapon(cannonId)) Navigation.CelebrateCannon(cannonId);
        else Refresh();
    }

    public void MountCannon() => CannonMount.OfSelectedVehicle.Mount(Item.Id, onMounted: Refresh);

    public void RemoveCannon()
    {
        CannonMount.OfSelectedVehicle.Remove();
        Refresh();
    }

    public void ShowCannonInShowroom() => Navigation.ShowCannon(Item.Id);
}
