namespace Fenwaith.Game;

/// <summary>
/// The page for upgrading a part of the selected vehicle. It shows what the next level improves, what it costs and how long it takes. The
/// carousel behind the page shows the cannons that fit the vehicle, or the upgrade stages of the part.
/// </summary>
public sealed class UpgradeuUI : HangarPage
{
    /// <summary>The rating at which the rating's bar is full. The best vehicle with all upgrades has roughly this rating.</summary>
    private const float MaxRating = 88;

    public static UpgradeuUI? Instance => Registry<UpgradeuUI>.Newest;

    /// <summary>One marker for each kind of part. Only the marker of the displayed kind is shown.</summary>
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

    /// <summary>Whether the displayed part is being upgraded. The player can then only finish the upgrade early.</summary>
    public bool IsShowingRunningUpgrade => ShowNow && _subject is { IsRunning: true };

    private static int TankId => UserSettings.Instance.SelectedTankId;
    private static CameraPointController? Hubs => CameraPointController.Instance;

    /// <summary>
    /// Opens the page for a kind of part. Shows the item that the player last viewed, or else the vehicle's current cannon or stage.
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
    /// Index of the vehicle's cannon, or of its default cannon if none is mounted. For other parts, this is the index of the stage that
    /// contains the next level.
    /// </summary>
    private int ActualIndex => _kind == TankUpgradeEnum.Weapon
        ? Hubs!.IndexOf(new TankUpgrades(TankId).WeaponPrimaryID is > 0 and var mounted ? mounted : DefaultCannonId)
        : new UpgradableItem(_kind, TankId, cannonId: 0).Stage - 1;

    private static int DefaultCannonId => TankManager.Instance.GetDefaultPrimaryWeapon(TankId);

    /// <summary>Opens the page for cannons, with this cannon in front.</summary>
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

    /// <summary>
    /// Returns the displayed stage. The carousel has an item for each stage of a part, but only one item for each cannon.
    /// </summary>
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
    /// Returns the level that the player would pay for. Usually this is the next one. In a stage that the player hasn't bought yet, it's
    /// the last level of the stage, and in a completed stage it's the current one. A cannon is sold without upgrades or, if it's an elite
    /// one, with all of them.
    /// </summary>
    private static int GetOfferedLevel(UpgradableItem subject, int stage)
    {
        if (subject.Kind == TankUpgradeEnum.Weapon && !subject.IsStageUnlocked(stage))
            return WeaponManager.Instance.ComesFullyUpgraded(subject.Id) ? UpgradePrices.MaxLevel : subject.Level;
        return stage == subject.Stage && subject.IsStageUnlocked(stage)
            ? Math.Min(subject.Level + 1, UpgradePrices.MaxLevel)
            : Math.Max(subject.Level, stage * UpgradableItem.LevelsPerStage);
    }

    /// <summary>Returns the vehicle's rating with the displayed cannon.</summary>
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
        else if (subject.IsMaxLevel || stage < subject.Stage) Offer.Hide(); // an elite item is complete although its stages are locked
        else if (!isOpen) Offer.ShowPrice(Words.BuyStage, subject.GetStagePrice(stage), () => HandleResult(subject.TryUnlockStage(stage)));
        else if (!subject.IsRunning) Offer.ShowPrice(Words.Upgrade, subject.Price, OnClickUpgrade);
        else if (IsVideoOffered(subject))
            Offer.ShowAction($"{Words.FinishNow.ToString()}: {Words.ForFree.ToString()}", WatchVideo);
        else Offer.ShowGoldPrice(Words.FinishNow, subject.GoldToFinish, OnClickSkip);
    }

    /// <summary>
    /// Whether the player can watch a video to finish the upgrade. Players with a vehicle of the first tier and enough gold can't, so that
    /// they learn what gold is for.
    /// </summary>
    private static bool IsVideoOffered(UpgradableItem subject) => subject.CanFinishByVideo && RewardedAdsManager.IsReady
        && (TankManager.Instance.ResolveTierById(TankId) > 1 || UserManager.Instance.Golds < subject.GoldToFinish);

    public override void Frame()
    {
        base.Frame();
        if (!ShowNow || _subject is not { IsRunning: true } subject) return;
        if (subject.Left == TimeSpan.Zero) Refresh(); // the upgrade has ended
        else if (Time.Tick(subject)) ShowOffer(subject, GetViewedStage(subject)); // the gold price depends on the time left
    }

    public void OnClickUpgrade() => HandleResult(_subject!.TryStart());

    public void OnClickSkip()
    {
        if (_subject!.TryFinishForGold()) CelebrateLevel(_subject);
        Refresh();
    }

    /// <summary>
    /// Plays a video, and finishes the running upgrade afterwards. Another upgrade may be running by then, so this remembers which one to
    /// finish.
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
    /// Celebrates a new level, no matter whether this page or the hangar's card detected it. A completed stage counts towards an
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
