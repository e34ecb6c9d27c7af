namespace Fenwaith.Game;

/// <summary>
/// The page for upgrading a part of the selected vehicle. It shows what the next level improves, what it costs and how long it takes. The
/// carousel behind the page shows the cannons that fit the vehicle, or the upgrade stages of the part.
/// </summary>
public sealed class UpgradeuUI : HangarPage
{
    public static UpgradeuUI? Instance => Registry<UpgradeuUI>.NewestComponent;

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

    /// <summary>Raised when an item reaches the last level of a stage.</summary>
    public event Action<UpgradableItem>? StageCompleted;

    private TankUpgradeEnum _kind = TankUpgradeEnum.Weapon;
    private ViewedUpgrade? _upgrade;

    public IReadOnlyList<UpgradeDescription> Descriptions => Comparison.Rows;

    /// <summary>Whether the displayed part is being upgraded. The player can then only finish the upgrade early.</summary>
    public bool IsShowingRunningUpgrade => IsOpen && _upgrade is { Item.IsUpgrading: true };

    private int TankId => Profile.SelectedTankId;
    private CameraPointController Carousel => Hangar.Upgrades;

    /// <summary>The displayed item. Only available while the page is open.</summary>
    private UpgradableItem Item => _upgrade!.Item;

    /// <summary>
    /// Opens the page for a kind of part. Shows the item that the player last viewed, or else the vehicle's current cannon or stage.
    /// </summary>
    public void Open(TankUpgradeEnum kind)
    {
        _kind = kind;
        Carousel.ShowItems(kind, TankId);
        if (IsOpen) Refresh();
        else Open();
    }

    /// <summary>Opens the page for cannons, with this cannon in front.</summary>
    public void ShowWeapon(int weaponId)
    {
        Open(TankUpgradeEnum.Weapon);
        Carousel.MoveToWeapon(weaponId);
        Refresh();
    }

    protected override void OnOpened() => Hangar.Display.Show(PathEnum.Upgrades);

    /// <param name="direction">1 for the next item on the carousel, -1 for the previous one.</param>
    public void SwitchItem(int direction)
    {
        Carousel.MoveToItem(Carousel.Index + direction);
        Refresh();
    }

    protected override void ShowValues()
    {
        if (Carousel.TankId != TankId) Carousel.ShowItems(_kind, TankId); // the player has selected another vehicle on another device
        _upgrade = LoadAndCompleteUpgrade();
        foreach (var (kind, marker) in KindMarkers) marker.IsOn = kind == _kind;
        Pager.Show(Carousel.ItemCount, Carousel.Index);
        Title.Show(_upgrade);
        Levels.Show(_upgrade.Item.Level);
        Comparison.Show(_upgrade, GetVehicleRating(_upgrade));
        CannonButtons.Show(_upgrade.Item);
        UpgradeClock.Show(_upgrade.Item, canStart: _upgrade.ContainsNextLevel);
        ShowOffer(_upgrade);
    }

    /// <summary>Loads the item at the front of the carousel, and completes its upgrade if that has ended in the meantime.</summary>
    private ViewedUpgrade LoadAndCompleteUpgrade()
    {
        var item = UpgradableItem.Load(_kind, TankId, cannonId: Carousel.ActualWeaponID);
        if (item.TryCompleteUpgrade()) CelebrateLevel(item);
        // For all parts except cannons, the carousel shows the stages. CelebrateLevel may just have turned it to the next one.
        var shownStage = _kind == TankUpgradeEnum.Weapon ? item.Stage : Carousel.Index + 1;
        return new(item, shownStage);
    }

    private float GetVehicleRating(ViewedUpgrade upgrade)
    {
        var rating = new VehicleRating(Profile, TankId);
        return upgrade.IsCannon ? rating.GetWithCannon(upgrade.Item.Id) : rating.Value;
    }

    /// <summary>Offers the player what they have to do next to upgrade the item.</summary>
    private void ShowOffer(ViewedUpgrade upgrade)
    {
        var item = upgrade.Item;
        switch (upgrade.NextStep)
        {
            case UpgradeStep.BuyOrMountCannon:
                Offer.ShowCannon(item.Id, OnClickEquip, OnClickBuyWeapon);
                break;
            case UpgradeStep.CompletePreviousStage:
                Offer.ShowRefusal(UiText.FinishLevelFirst.Format(upgrade.Stage - 1));
                break;
            case UpgradeStep.Nothing:
                Offer.Hide();
                break;
            case UpgradeStep.UnlockStage:
                Offer.ShowPrice(UiText.UnlockLevel, item.StagePrice, () => RefreshAfter(item.TryUnlockStage(upgrade.Stage)));
                break;
            case UpgradeStep.StartUpgrade:
                Offer.ShowPrice(UiText.Upgrade, item.Price, OnClickUpgrade);
                break;
            case UpgradeStep.FinishUpgrade when UpgradeVideo.IsOffered(item):
                var offerText = $"{UiText.FinishNow}: {UiText.ForFree}";
                Offer.ShowAction(offerText, () => UpgradeVideo.Watch(item, OnUpgradeFinished));
                break;
            case UpgradeStep.FinishUpgrade:
                Offer.ShowGoldPrice(UiText.FinishNow, item.GoldPriceToFinish, OnClickSkip);
                break;
        }
    }

    public override void OnFrame()
    {
        base.OnFrame();
        if (!IsOpen || _upgrade is not { Item.IsUpgrading: true } upgrade) return;
        if (upgrade.Item.TimeLeft == TimeSpan.Zero) Refresh(); // the upgrade has ended
        else if (UpgradeClock.UpdateCountdown(upgrade.Item)) ShowOffer(upgrade); // the gold price depends on the time left
    }

    public void OnClickUpgrade() => RefreshAfter(Item.TryStartUpgrade());

    private void RefreshAfter(bool wasSuccessful)
    {
        if (!wasSuccessful) MenuSounds.PlayError();
        Refresh();
    }

    /// <summary>Finishes the running upgrade immediately, for gold.</summary>
    public void OnClickSkip() => OnUpgradeFinished(Item, Item.TryFinishForGold());

    private void OnUpgradeFinished(UpgradableItem item, bool wasSuccessful)
    {
        if (wasSuccessful) CelebrateLevel(item);
        Refresh();
    }

    public void OnClickBuyWeapon()
    {
        var weaponId = Item.Id;
        if (Shop.TryBuyWeapon(weaponId)) Navigation.CelebrateCannon(weaponId);
        else Refresh();
    }

    public void OnClickEquip() => CannonMount.OfSelectedVehicle.Mount(Item.Id, Refresh);

    public void OnClickUnequip()
    {
        CannonMount.OfSelectedVehicle.Remove();
        Refresh();
    }

    public void OnClickWeaponShowRoom() => Navigation.ShowCannon(Item.Id);

    /// <summary>Celebrates a new level. If it completes a stage, also turns the carousel to the next stage.</summary>
    public void CelebrateLevel(UpgradableItem item)
    {
        if (!UpgradeDoneAudio.IsPlaying) UpgradeDoneAudio.Play(); // several upgrades may end at once
        if (!item.IsStageComplete) return;
        StageCompleted?.Invoke(item);
        if (item.Kind != _kind) Carousel.ForgetLastViewedItem(item.Kind);
        else
        {
            Levels.PlayStageEffect(item.Level);
            if (_kind != TankUpgradeEnum.Weapon) Carousel.MoveToItem(item.Stage - 1);
        }
    }
}
