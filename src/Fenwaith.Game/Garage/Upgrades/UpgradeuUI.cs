namespace Fenwaith.Game;

/// <summary>
/// The page for upgrading a part of the selected vehicle. It shows what the next level improves, what it costs and how long it takes. The
/// carousel behind the page shows the cannons that fit the vehicle, or the upgrade stages of the part.
/// </summary>
public sealed class UpgradeuUI : HangarPage
{
    /// <summary>The rating at which the rating's bar is full. The best vehicle with all upgrades has roughly this rating.</summary>
    private const float MaxRating = 88;

    public static UpgradeuUI? Instance => Registry<UpgradeuUI>.NewestComponent;

    /// <summary>One marker for each kind of part. Only the marker of the displayed kind is shown.</summary>
    public required IReadOnlyDictionary<TankUpgradeEnum, Node> KindMarkers { get; init; }
    public required IReadOnlyDictionary<TankUpgradeEnum, Phrase> StageTitles { get; init; }

    public required UpgradeTitle Title { get; init; }
    public required UpgradeLevels Levels { get; init; }
    public required IReadOnlyList<UpgradeDescription> Descriptions { get; init; }

    /// <summary>
    /// Tells the player that unlocking a stage isn't enough to reach the displayed values, because the levels in it cost extra.
    /// </summary>
    public required Node ExtraCostNote { get; init; }
    public required UpgradeClock UpgradeClock { get; init; }
    public required GarageOffer Offer { get; init; }
    public required CannonButtons CannonButtons { get; init; }
    public required PagerView Pager { get; init; }
    public required Speaker UpgradeDoneAudio { get; init; }

    private TankUpgradeEnum _kind = TankUpgradeEnum.Weapon;
    private UpgradableItem? _item;

    /// <summary>Whether the displayed part is being upgraded. The player can then only finish the upgrade early.</summary>
    public bool IsShowingRunningUpgrade => ShowNow && _item is { IsUpgrading: true };

    private static int TankId => UserSettings.Instance.SelectedTankId;
    private static CameraPointController? Carousel => CameraPointController.Instance;

    /// <summary>
    /// Opens the page for a kind of part. Shows the item that the player last viewed, or else the vehicle's current cannon or stage.
    /// </summary>
    public void Open(TankUpgradeEnum kind)
    {
        _kind = kind;
        FillCarousel();
        if (ShowNow) Refresh();
        else ShowPanel();
    }

    private void FillCarousel()
    {
        if (Carousel is not { } carousel) return;
        if (_kind == TankUpgradeEnum.Weapon) carousel.ShowWeapons(TankId);
        else carousel.ShowStages(_kind, TankId);
        carousel.MoveToItem(carousel.LastViewedIndex ?? GetCurrentIndex(carousel), isSmooth: false);
    }

    /// <summary>
    /// Returns the index of the vehicle's cannon, or of its default cannon if none is mounted. For other parts, returns the index of the
    /// stage that contains the next level.
    /// </summary>
    private int GetCurrentIndex(CameraPointController carousel)
    {
        if (_kind != TankUpgradeEnum.Weapon) return new UpgradableItem(_kind, TankId, cannonId: 0).Stage - 1;
        var mountedCannonId = new TankUpgrades(TankId).WeaponPrimaryID;
        return carousel.GetWeaponIndex(mountedCannonId > 0 ? mountedCannonId : Tanks.Get(TankId).DefaultPrimaryWeapon);
    }

    /// <summary>Opens the page for cannons, with this cannon in front.</summary>
    public void ShowWeapon(int weaponId)
    {
        Open(TankUpgradeEnum.Weapon);
        Carousel?.MoveToItem(Carousel.GetWeaponIndex(weaponId), isSmooth: false);
        Refresh();
    }

    protected override void OnOpened() => GarageManager.Instance?.SwitchView(PathEnum.Upgrades);

    /// <param name="direction">1 for the next item on the carousel, -1 for the previous one.</param>
    public void SwitchItem(int direction)
    {
        Carousel?.MoveToItem(Carousel.Index + direction);
        Refresh();
    }

    protected override void Show()
    {
        if (Carousel is not { } carousel) return;
        if (carousel.TankId != TankId) FillCarousel(); // the player has selected another vehicle on another device
        var item = _item = new(_kind, TankId, carousel.ActualWeaponID);
        if (item.TryCompleteUpgrade()) CelebrateLevel(item);
        var stage = GetViewedStage(item);
        foreach (var (kind, marker) in KindMarkers) marker.IsOn = kind == _kind;
        Pager.Show(carousel.ItemCount, carousel.Index);
        if (_kind == TankUpgradeEnum.Weapon) ShowCannonTitle(item);
        else ShowPartTitle(item, stage);
        Levels.Show(item.Level);
        ShowValues(item, stage);
        CannonButtons.Show(item);
        UpgradeClock.Show(item, canStart: !item.IsMaxLevel && item.IsStageUnlocked(stage) && stage == item.Stage);
        ShowOffer(item, stage);
    }

    /// <summary>
    /// Returns the displayed stage. The carousel has an item for each stage of a part, but only one item for each cannon.
    /// </summary>
    private static int GetViewedStage(UpgradableItem item) => item.Kind == TankUpgradeEnum.Weapon ? item.Stage : Carousel!.Index + 1;

    private void ShowCannonTitle(UpgradableItem cannon)
    {
        var status = GarageShop.IsEquipped(cannon.Id) ? UiText.WeaponInUse.ToString() : "";
        if (cannon.IsMaxLevel) status = UiText.Complete;
        Title.Show(Weapons.GetName(cannon.Id), Weapons.GetTier(cannon.Id), status);
    }

    private void ShowPartTitle(UpgradableItem part, int stage)
    {
        var isComplete = part.IsMaxLevel || stage < part.Stage;
        Title.Show(StageTitles[_kind].Format(stage), tier: 0, isComplete ? UiText.Complete : "");
    }

    private void ShowValues(UpgradableItem item, int stage)
    {
        var (id, level, offeredLevel) = (item.Id, item.Level, GetOfferedLevel(item, stage));
        var stageEndLevel = stage * UpgradableItem.LevelsPerStage;
        var stats = UpgradeStats.GetStats(_kind);
        for (var i = 0; i < stats.Count; i++)
        {
            var stat = stats[i];
            Descriptions[i].Show(stat.Name,
                stat.GetText(id, level), stat.GetText(id, offeredLevel),
                stat.GetFraction(id, level), stat.GetFraction(id, offeredLevel),
                stageEndLevel > offeredLevel ? stat.GetText(id, stageEndLevel) : "");
        }
        var rating = GetRatingWithItem(item);
        var nextRating = UpgradeRating.CalcVR(rating, offeredLevel - level);
        Descriptions[stats.Count].Show(UiText.VehicleRating,
            UpgradeRating.ToUiNumber(rating), UpgradeRating.ToUiNumber(nextRating),
            rating / MaxRating, nextRating / MaxRating);
        for (var i = 0; i < Descriptions.Count; i++) Descriptions[i].Node.IsOn = i <= stats.Count;
        ExtraCostNote.IsOn = _kind != TankUpgradeEnum.Weapon && offeredLevel > level && !item.IsStageUnlocked(stage);
    }

    /// <summary>
    /// Returns the level that the page offers. Usually this is the next one. For a locked stage, it's the last level of the stage, and for
    /// a completed stage, it's the current level. For a cannon that the player doesn't own, it's the level at which the cannon is sold.
    /// </summary>
    private static int GetOfferedLevel(UpgradableItem item, int stage)
    {
        if (item.Kind == TankUpgradeEnum.Weapon && !item.IsStageUnlocked(stage))
            return UserSettings.Instance.OwnedWeapons.ComesFullyUpgraded(item.Id) ? UpgradePrices.MaxLevel : item.Level;
        return stage == item.Stage && item.IsStageUnlocked(stage)
            ? Math.Min(item.Level + 1, UpgradePrices.MaxLevel)
            : Math.Max(item.Level, stage * UpgradableItem.LevelsPerStage);
    }

    /// <summary>Returns the vehicle's rating with the displayed cannon.</summary>
    private static float GetRatingWithItem(UpgradableItem item)
    {
        var rating = VehicleSummary.GetRating(TankId);
        if (item.Kind != TankUpgradeEnum.Weapon) return rating;
        var mountedCannon = new WeaponVR(UserSettings.Instance.OwnedVehicles.GetCannonId(TankId));
        return rating - mountedCannon.CurrentVR + new WeaponVR(item.Id).CurrentVR;
    }

    private void ShowOffer(UpgradableItem item, int stage)
    {
        var isUnlocked = item.IsStageUnlocked(stage);
        if (!isUnlocked && _kind == TankUpgradeEnum.Weapon) GarageShop.ShowWeaponOffer(item.Id, Offer, OnClickEquip, OnClickBuyWeapon);
        else if (stage > item.Stage) Offer.ShowRefusal(UiText.FinishLevelFirst.Format(stage - 1));
        else if (item.IsMaxLevel || stage < item.Stage) Offer.Hide(); // elite items are complete, even if their stages count as locked
        else if (!isUnlocked)
            Offer.ShowPrice(UiText.UnlockLevel, item.StagePrice, () => HandleResult(item.TryUnlockStage(stage)));
        else if (!item.IsUpgrading) Offer.ShowPrice(UiText.Upgrade, item.Price, OnClickUpgrade);
        else if (IsVideoOffered(item))
            Offer.ShowAction($"{UiText.FinishNow.ToString()}: {UiText.ForFree.ToString()}", WatchVideo);
        else Offer.ShowGoldPrice(UiText.FinishNow, item.GoldPriceToFinish, OnClickSkip);
    }

    /// <summary>
    /// Whether the player can watch a video to finish the upgrade. Players with a vehicle of the first tier and enough gold can't, so that
    /// they learn what gold is for.
    /// </summary>
    private static bool IsVideoOffered(UpgradableItem item) => item.CanFinishWithVideo && RewardedAdsManager.IsReady
        && (Tanks.GetTier(TankId) > 1 || UserManager.Instance.Golds < item.GoldPriceToFinish);

    public override void OnFrame()
    {
        base.OnFrame();
        if (!ShowNow || _item is not { IsUpgrading: true } item) return;
        if (item.Left == TimeSpan.Zero) Refresh(); // the upgrade has ended
        else if (UpgradeClock.UpdateCountdown(item)) ShowOffer(item, GetViewedStage(item)); // the gold price depends on the time left
    }

    public void OnClickUpgrade() => HandleResult(_item!.TryStartUpgrade());

    public void OnClickSkip()
    {
        if (_item!.TryFinishForGold()) CelebrateLevel(_item);
        Refresh();
    }

    /// <summary>Plays a video, then finishes the upgrade that was running when the video started.</summary>
    private void WatchVideo()
    {
        var (kind, tankId, id, endTime) = (_item!.Kind, _item.TankId, _item.Id, _item.EndTime);
        RewardedAdsManager.ShowAd(() =>
        {
            var item = new UpgradableItem(kind, tankId, id);
            if (item.Finish(endTime)) CelebrateLevel(item);
            Refresh();
        });
    }

    public void OnClickBuyWeapon()
    {
        var weaponId = _item!.Id;
        if (GarageShop.TryBuyWeapon(weaponId)) ShowRoomWeapon.Instance?.CelebratePurchase(weaponId);
        else Refresh();
    }

    public void OnClickEquip() => GarageShop.Equip(_item!.Id, Refresh);

    public void OnClickUnequip()
    {
        GarageShop.Unequip();
        Refresh();
    }

    public void OnClickWeaponShowRoom() => ShowRoomWeapon.Instance?.ShowWeapon(_item!.Id);

    private void HandleResult(bool wasSuccessful)
    {
        if (!wasSuccessful) MenuManager.Instance?.PlayAudioNegative();
        Refresh();
    }

    /// <summary>
    /// Celebrates a new level. If it completes a stage, also updates the achievements and turns the carousel to the next stage.
    /// </summary>
    public void CelebrateLevel(UpgradableItem item)
    {
        if (!UpgradeDoneAudio.IsPlaying) UpgradeDoneAudio.Play(); // several upgrades may end at once
        if (!item.IsStageComplete) return;
        AudioController.Instance?.Play(Announcement.UpgradeComplete);
        AchievementController.DoAchievementStep();
        BottomPanelController.Instance?.PlayParticleBurst(item.Kind);
        if (item.Kind != _kind) Carousel?.ForgetLastViewedItem(item.Kind);
        else
        {
            Levels.PlayStageEffect(item.Level);
            if (_kind != TankUpgradeEnum.Weapon) Carousel?.MoveToItem(item.Stage - 1);
        }
    }
}
