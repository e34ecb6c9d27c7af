namespace Fenwaith.Game;

/// <summary>
/// The page for upgrading a part of the selected vehicle. It shows what the next level improves, what it costs and how long it takes. The
/// carousel behind the page shows the cannons that fit the vehicle, or the stages of the part.
/// </summary>
public sealed class UpgradeuUI : HangarPage
{
    /// <summary>Roughly the rating of the best vehicle with all upgrades, for which the bar is full.</summary>
    private const float MaxRating = 88;

    public static UpgradeuUI? Instance => Registry<UpgradeuUI>.Newest;

    /// <summary>A mark for each kind of part. Only the one for the open kind is shown.</summary>
    public required IReadOnlyDictionary<TankUpgradeEnum, Node> KindMarks { get; init; }
    public required IReadOnlyDictionary<TankUpgradeEnum, Phrase> StageTitles { get; init; }

    public required UpgradeTitle Title { get; init; }
    public required UpgradeLevels Levels { get; init; }
    public required IReadOnlyList<UpgradeDescription> Descriptions { get; init; }

    /// <summary>Tells the player that the values shown for a locked stage also require its levels, which cost extra.</summary>
    public required Node ExtraCostNote { get; init; }
    public required UpgradeClock Time { get; init; }
    public required Offer Offer { get; init; }
    public required CannonButtons Cannon { get; init; }
    public required PagerView Pager { get; init; }
    public required Speaker UpgradeDoneAudio { get; init; }

    private TankUpgradeEnum _kind = TankUpgradeEnum.Weapon;
    private UpgradableItem? _subject;

    /// <summary>Whether the part in view is being upgraded. All the player can do then is finish the upgrade early.</summary>
    public bool IsShowingRunningUpgrade => ShowNow && _subject is { IsRunning: true };

    private static int TankId => UserSettings.Instance.SelectedTankId;
    private static CameraPointController? Hubs => CameraPointController.Instance;

    // ---- navigation ----

    /// <summary>
    /// Opens the page for a kind of part, at the item that the player last viewed, or else at the vehicle's current cannon or stage.
    /// </summary>
    public void Open(TankUpgradeEnum kind)
    {
        _kind = kind;
        FillRing();
        if (ShowNow) Refresh();
        else ShowPanel();
    }

    private void FillRing()
    {
        if (_kind == TankUpgradeEnum.Weapon) Hubs?.ShowWeapons(TankId);
        else Hubs?.ShowStages(_kind, TankId);
        Hubs?.GoTo(Hubs.LastViewedIndex ?? ActualIndex, glides: false);
    }

    /// <summary>
    /// Index of the vehicle's cannon, or of its default cannon if none is mounted. For other parts, index of the stage that contains the
    /// next level.
    /// </summary>
    private int ActualIndex => _kind == TankUpgradeEnum.Weapon
        ? Hubs!.IndexOf(new TankUpgrades(TankId).WeaponPrimaryID is > 0 and var mounted ? mounted : DefaultCannonId)
        : new UpgradableItem(_kind, TankId, cannonId: 0).Stage - 1;

    private static int DefaultCannonId => TankManager.Instance.GetDefaultPrimaryWeapon(TankId);

    /// <summary>Opens the cannons, with the given one in front.</summary>
    public void ShowWeapon(int weaponId)
    {
        Open(TankUpgradeEnum.Weapon);
        Hubs?.GoTo(Hubs.IndexOf(weaponId), glides: false);
        Refresh();
    }

    protected override void OnOpened() => GarageManager.Instance?.SwitchView(PathEnum.Upgrades);

    /// <param name="by">1 for the next item on the carousel, -1 for the previous one.</param>
    public void SwitchItem(int by)
    {
        Hubs?.GoTo(Hubs.Index + by);
        Refresh();
    }

    // ---- display ----

    protected override void Show()
    {
        if (Hubs is not { } hubs) return;
        if (hubs.TankId != TankId) FillRing(); // the player has selected another vehicle on another device
        var subject = _subject = new(_kind, TankId, hubs.ActualWeaponID);
        if (subject.TryComplete()) CelebrateLevel(subject);
        var stage = GetViewedStage(subject);
        foreach (var (kind, mark) in KindMarks) mark.IsOn = kind == _kind;
        Pager.Show(hubs.Count, hubs.Index);
        if (_kind == TankUpgradeEnum.Weapon) ShowNameOfCannon(subject);
        else ShowNameOfPart(subject, stage);
        Levels.Show(subject.Level);
        ShowValues(subject, stage);
        Cannon.Show(subject);
        Time.Show(subject, isNext: !subject.IsMaxLevel && subject.IsStageUnlocked(stage) && stage == subject.Stage);
        ShowOffer(subject, stage);
    }

    /// <summary>The carousel has an item for each stage of a part, but only one for each cannon.</summary>
    private static int GetViewedStage(UpgradableItem subject) => subject.Kind == TankUpgradeEnum.Weapon ? subject.Stage : Hubs!.Index + 1;

    private void ShowNameOfCannon(UpgradableItem cannon)
    {
        var all = WeaponManager.Instance;
        var state = GarageShop.IsEquipped(cannon.Id) ? Words.InUse.ToString() : "";
        if (cannon.IsMaxLevel) state = Words.Complete;
        Title.Show(all.ResolveNameById(cannon.Id), all.ResolveTierById(cannon.Id), state);
    }

    private void ShowNameOfPart(UpgradableItem part, int stage)
    {
        var isDone = part.IsMaxLevel || stage < part.Stage;
        Title.Show(StageTitles[_kind].With(stage), tier: 0, isDone ? Words.Complete : "");
    }

    private void ShowValues(UpgradableItem subject, int stage)
    {
        var (id, level, next) = (subject.Id, subject.Level, GetOfferedLevel(subject, stage));
        var last = stage * UpgradableItem.LevelsPerStage;
        var stats = UpgradeStats.Of(_kind);
        for (var i = 0; i < stats.Count; i++)
        {
            var stat = stats[i];
            Descriptions[i].Show(stat.Name,
                stat.GetText(id, level), stat.GetText(id, next),
                stat.GetShare(id, level), stat.GetShare(id, next),
                last > next ? stat.GetText(id, last) : "");
        }
        var rating = GetRatingWith(subject);
        var nextRating = UpgradeRating.CalcVR(rating, next - level);
        Descriptions[stats.Count].Show(Words.VehicleRating,
            UpgradeRating.ToUiNumber(rating), UpgradeRating.ToUiNumber(nextRating),
            rating / MaxRating, nextRating / MaxRating);
        for (var i = 0; i < Descriptions.Count; i++) Descriptions[i].Node.IsOn = i <= stats.Count;
        ExtraCostNote.IsOn = _kind != TankUpgradeEnum.Weapon && next > level && !subject.IsStageUnlocked(stage);
    }

    /// <summary>
    /// The level that the player would pay for: the next one or, in a stage that isn't bought yet, its last one. The current level if the
    /// stage is complete. A cannon is sold without upgrades, or with all of them if it is an elite one.
    /// </summary>
    private static int GetOfferedLevel(UpgradableItem subject, int stage)
    {
        if (subject.Kind == TankUpgradeEnum.Weapon && !subject.IsStageUnlocked(stage))
            return WeaponManager.Instance.ComesFullyUpgraded(subject.Id) ? UpgradePrices.MaxLevel : subject.Level;
        return stage == subject.Stage && subject.IsStageUnlocked(stage)
            ? Math.Min(subject.Level + 1, UpgradePrices.MaxLevel)
            : Math.Max(subject.Level, stage * UpgradableItem.LevelsPerStage);
    }

    /// <summary>Rating of the vehicle, as if it carried the cannon in view.</summary>
    private static float GetRatingWith(UpgradableItem subject)
    {
        var rating = VehicleSummary.GetRating(TankId);
        if (subject.Kind != TankUpgradeEnum.Weapon) return rating;
        var mounted = new WeaponVR(TankManager.Instance.GetCannonId(TankId));
        return rating - mounted.CurrentVR + new WeaponVR(subject.Id).CurrentVR;
    }

    private void ShowOffer(UpgradableItem subject, int stage)
    {
        var isOpen = subject.IsStageUnlocked(stage);
        if (!isOpen && _kind == TankUpgradeEnum.Weapon) GarageShop.ShowWeaponOffer(subject.Id, Offer, OnClickEquip, OnClickBuyWeapon);
        else if (stage > subject.Stage) Offer.ShowRefusal(Words.FinishStage.With(stage - 1));
        else if (subject.IsMaxLevel || stage < subject.Stage) Offer.Hide(); // elite items never open their stages
        else if (!isOpen) Offer.ShowPrice(Words.BuyStage, subject.GetStagePrice(stage), () => HandleResult(subject.TryUnlockStage(stage)));
        else if (!subject.IsRunning) Offer.ShowPrice(Words.Upgrade, subject.Price, OnClickUpgrade);
        else if (IsVideoOffered(subject))
            Offer.ShowAction($"{Words.FinishNow.ToString()}: {Words.ForFree.ToString()}", WatchVideo);
        else Offer.ShowGoldPrice(Words.FinishNow, subject.GoldToFinish, OnClickSkip);
    }

    /// <summary>
    /// Players with a vehicle of the first tier and enough gold don't get the video, so that they learn what gold is for.
    /// </summary>
    private static bool IsVideoOffered(UpgradableItem subject) => subject.CanFinishByVideo && RewardedAdsManager.IsReady
        && (TankManager.Instance.ResolveTierById(TankId) > 1 || UserManager.Instance.Golds < subject.GoldToFinish);

    public override void Frame()
    {
        base.Frame();
        if (!ShowNow || _subject is not { IsRunning: true } subject) return;
        if (subject.Left == TimeSpan.Zero) Refresh(); // the upgrade has ended
        else if (Time.Tick(subject)) ShowOffer(subject, GetViewedStage(subject)); // the price in gold depends on the minutes left
    }

    // ---- actions ----

    public void OnClickUpgrade() => HandleResult(_subject!.TryStart());

    public void OnClickSkip()
    {
        if (_subject!.TryFinishForGold()) CelebrateLevel(_subject);
        Refresh();
    }

    /// <summary>
    /// Plays a video that finishes the running upgrade. Remembers which upgrade that is, because it may have ended by the time the video
    /// ends.
    /// </summary>
    private void WatchVideo()
    {
        var (kind, tankId, id, ends) = (_subject!.Kind, _subject.TankId, _subject.Id, _subject.EndsAt);
        RewardedAdsManager.ShowAd(() =>
        {
            var subject = new UpgradableItem(kind, tankId, id);
            if (subject.Finish(ends)) CelebrateLevel(subject);
            Refresh();
        });
    }

    public void OnClickBuyWeapon()
    {
        var weaponId = _subject!.Id;
        if (GarageShop.TryBuyWeapon(weaponId)) ShowRoomWeapon.Instance?.CelebratePurchase(weaponId);
        else Refresh();
    }

    public void OnClickEquip() => GarageShop.Equip(_subject!.Id, Refresh);

    public void OnClickUnequip()
    {
        GarageShop.Unequip();
        Refresh();
    }

    public void OnClickWeaponShowRoom() => ShowRoomWeapon.Instance?.ShowWeapon(_subject!.Id);

    private void HandleResult(bool hasChanged)
    {
        if (!hasChanged) MenuManager.Instance?.PlayAudioNegative();
        Refresh();
    }

    /// <summary>
    /// Celebrates a new level, no matter whether this page or the card in the hangar detected it. A completed stage counts towards an
    /// achievement, and the carousel moves on to the next stage.
    /// </summary>
    public void CelebrateLevel(UpgradableItem subject)
    {
        if (!UpgradeDoneAudio.IsPlaying) UpgradeDoneAudio.Play(); // several upgrades may end at once
        if (!subject.IsStageComplete) return;
        AudioController.Instance?.PlayUpgradeComplete();
        AchievementController.DoAchievementStep();
        BottomPanelController.Instance?.PlayParticleBurst(subject.Kind);
        if (subject.Kind != _kind) Hubs?.ForgetLastViewed(subject.Kind);
        else
        {
            Levels.PlayStageEffect(subject.Level);
            if (_kind != TankUpgradeEnum.Weapon) Hubs?.GoTo(subject.Stage - 1);
        }
    }
}
