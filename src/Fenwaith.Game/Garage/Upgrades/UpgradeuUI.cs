namespace Fenwaith.Game;

/// <summary>
/// One part of the chosen vehicle: what its next level brings, costs and takes. On the ring behind the page stand the cannons that the
/// vehicle can carry, or the stages of the part.
/// </summary>
public sealed class UpgradeuUI : HangarPage
{
    /// <summary>About what the best vehicle reaches with all upgrades.</summary>
    private const float MostRating = 88;

    public static UpgradeuUI? Instance => Known<UpgradeuUI>.One;

    /// <summary>On the kind that is open.</summary>
    public required IReadOnlyDictionary<TankUpgradeEnum, Node> KindMarks { get; init; }
    public required IReadOnlyDictionary<TankUpgradeEnum, Phrase> StageTitles { get; init; }

    public required UpgradeTitle Title { get; init; }
    public required UpgradeLevels Levels { get; init; }
    public required IReadOnlyList<UpgradeDescription> Descriptions { get; init; }

    /// <summary>Says that it takes more than the price of a stage to get what the stage can bring.</summary>
    public required Node Promise { get; init; }
    public required UpgradeClock Time { get; init; }
    public required Offer Offer { get; init; }
    public required CannonButtons Cannon { get; init; }
    public required PagerView Pager { get; init; }
    public required Speaker UpgradeDoneAudio { get; init; }

    private TankUpgradeEnum _kind = TankUpgradeEnum.Weapon;
    private UpgradeSubject? _subject;

    /// <summary>The part in view is being upgraded: all that is left to do there is to pay gold for the rest of the time.</summary>
    public bool IsWaiting => ShowNow && _subject is { IsRunning: true };

    private static int TankId => UserSettings.Instance.SelectedTankId;
    private static CameraPointController? Hubs => CameraPointController.Instance;

    // ---- where the player is ----

    /// <summary>Opens a kind where the player left it, or at what the vehicle has of it now.</summary>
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
        Hubs?.GoTo(Hubs.Remembered ?? ActualIndex, glides: false);
    }

    /// <summary>The cannon that the vehicle carries, without one its own, or the stage of its next level.</summary>
    private int ActualIndex => _kind == TankUpgradeEnum.Weapon
        ? Hubs!.IndexOf(new TankUpgrades(TankId).WeaponPrimaryID is > 0 and var mounted ? mounted : OwnCannonId)
        : new UpgradeSubject(_kind, TankId, cannonId: 0).Stage - 1;

    private static int OwnCannonId => TankManager.Instance.GetDefaultPrimaryWeapon(TankId);

    /// <summary>Opens the cannons, with this one in front.</summary>
    public void ShowWeapon(int weaponId)
    {
        Open(TankUpgradeEnum.Weapon);
        Hubs?.GoTo(Hubs.IndexOf(weaponId), glides: false);
        Refresh();
    }

    protected override void Came() => GarageManager.Instance?.LeaveStand(PathEnum.Upgrades);

    /// <param name="by">1 to the next thing on the ring, -1 to the one before.</param>
    public void Turn(int by)
    {
        Hubs?.GoTo(Hubs.Index + by);
        Refresh();
    }

    // ---- what he sees ----

    protected override void Show()
    {
        if (Hubs is not { } hubs) return;
        if (hubs.TankId != TankId) FillRing(); // he has chosen another vehicle at another machine
        var subject = _subject = new(_kind, TankId, hubs.ActualWeaponID);
        if (subject.Complete()) Rejoice(subject);
        var stage = StageInView(subject);
        foreach (var (kind, mark) in KindMarks) mark.IsOn = kind == _kind;
        Pager.Show(hubs.Count, hubs.Index);
        if (_kind == TankUpgradeEnum.Weapon) ShowNameOfCannon(subject);
        else ShowNameOfPart(subject, stage);
        Levels.Show(subject.Level);
        ShowValues(subject, stage);
        Cannon.Show(subject);
        Time.Show(subject, isNext: !subject.IsFull && subject.IsOpen(stage) && stage == subject.Stage);
        ShowOffer(subject, stage);
    }

    /// <summary>The ring shows the stages of a part, but of cannons each as a whole.</summary>
    private static int StageInView(UpgradeSubject subject) => subject.Kind == TankUpgradeEnum.Weapon ? subject.Stage : Hubs!.Index + 1;

    private void ShowNameOfCannon(UpgradeSubject cannon)
    {
        var all = WeaponManager.Instance;
        var state = GarageShop.IsEquipped(cannon.Id) ? Words.InUse.ToString() : "";
        if (cannon.IsFull) state = Words.Complete;
        Title.Show(all.ResolveNameById(cannon.Id), all.ResolveTierById(cannon.Id), state);
    }

    private void ShowNameOfPart(UpgradeSubject part, int stage)
    {
        var isDone = part.IsFull || stage < part.Stage;
        Title.Show(StageTitles[_kind].With(stage), tier: 0, isDone ? Words.Complete : "");
    }

    private void ShowValues(UpgradeSubject subject, int stage)
    {
        var (id, level, next) = (subject.Id, subject.Level, LevelAhead(subject, stage));
        var last = stage * UpgradeSubject.LevelsOfStage;
        var stats = UpgradeStats.Of(_kind);
        for (var i = 0; i < stats.Count; i++)
        {
            var stat = stats[i];
            Descriptions[i].Show(stat.Name,
                stat.TextAt(id, level), stat.TextAt(id, next),
                stat.ShareAt(id, level), stat.ShareAt(id, next),
                last > next ? stat.TextAt(id, last) : "");
        }
        var rating = RatingWith(subject);
        var nextRating = UpgradeRating.CalcVR(rating, next - level);
        Descriptions[stats.Count].Show(Words.VehicleRating,
            UpgradeRating.ToUiNumber(rating), UpgradeRating.ToUiNumber(nextRating),
            rating / MostRating, nextRating / MostRating);
        for (var i = 0; i < Descriptions.Count; i++) Descriptions[i].Node.IsOn = i <= stats.Count;
        Promise.IsOn = _kind != TankUpgradeEnum.Weapon && next > level && !subject.IsOpen(stage);
    }

    /// <summary>
    /// What the player would pay for: the next level or, where a stage is not his yet, its last one. Nothing in a stage that is done.
    /// A cannon that he can buy is without upgrades, or has them all if it is an elite one.
    /// </summary>
    private static int LevelAhead(UpgradeSubject subject, int stage)
    {
        if (subject.Kind == TankUpgradeEnum.Weapon && !subject.IsOpen(stage))
            return WeaponManager.Instance.ComesComplete(subject.Id) ? UpgradePrices.MaxLevel : subject.Level;
        return stage == subject.Stage && subject.IsOpen(stage)
            ? Math.Min(subject.Level + 1, UpgradePrices.MaxLevel)
            : Math.Max(subject.Level, stage * UpgradeSubject.LevelsOfStage);
    }

    /// <summary>Of the vehicle, as if it carried the cannon in view.</summary>
    private static float RatingWith(UpgradeSubject subject)
    {
        var rating = VehicleFigures.RatingOf(TankId);
        if (subject.Kind != TankUpgradeEnum.Weapon) return rating;
        var mounted = new WeaponVR(TankManager.Instance.GetCannonId(TankId));
        return rating - mounted.CurrentVR + new WeaponVR(subject.Id).CurrentVR;
    }

    private void ShowOffer(UpgradeSubject subject, int stage)
    {
        var isOpen = subject.IsOpen(stage);
        if (!isOpen && _kind == TankUpgradeEnum.Weapon) GarageShop.PresentWeapon(subject.Id, Offer, OnClickEquip, OnClickBuyWeapon);
        else if (stage > subject.Stage) Offer.Refuse(Words.FinishStage.With(stage - 1));
        else if (subject.IsFull || stage < subject.Stage) Offer.Hide(); // elites never open their stages
        else if (!isOpen) Offer.Sell(Words.BuyStage, subject.StagePrice(stage), () => Act(subject.TryOpen(stage)));
        else if (!subject.IsRunning) Offer.Sell(Words.Upgrade, subject.Price, OnClickUpgrade);
        else if (IsVideoOffered(subject))
            Offer.Make($"{Words.FinishNow.ToString()}: {Words.ForFree.ToString()}", WatchVideo);
        else Offer.SellForGold(Words.FinishNow, subject.GoldsToFinish, OnClickSkip);
    }

    /// <summary>Whoever drives a vehicle of the first tier learns what gold is for, as long as he has enough.</summary>
    private static bool IsVideoOffered(UpgradeSubject subject) => subject.IsVideoEnough && RewardedAdsManager.IsReady
        && (TankManager.Instance.ResolveTierById(TankId) > 1 || UserManager.Instance.Golds < subject.GoldsToFinish);

    public override void Frame()
    {
        base.Frame();
        if (!ShowNow || _subject is not { IsRunning: true } subject) return;
        if (subject.Left == TimeSpan.Zero) Refresh(); // its time has come
        else if (Time.Tick(subject)) ShowOffer(subject, StageInView(subject)); // gold is counted by the minutes that are left
    }

    // ---- what he does ----

    public void OnClickUpgrade() => Act(_subject!.TryStart());

    public void OnClickSkip()
    {
        if (_subject!.TryFinishForGold()) Rejoice(_subject);
        Refresh();
    }

    /// <summary>By the time it is over another upgrade may run, or none.</summary>
    private void WatchVideo()
    {
        var (kind, tankId, id, ends) = (_subject!.Kind, _subject.TankId, _subject.Id, _subject.Ends);
        RewardedAdsManager.ShowAd(() =>
        {
            var subject = new UpgradeSubject(kind, tankId, id);
            if (subject.Finish(ends)) Rejoice(subject);
            Refresh();
        });
    }

    public void OnClickBuyWeapon()
    {
        var weaponId = _subject!.Id;
        if (GarageShop.TryBuyWeapon(weaponId)) ShowRoomWeapon.Instance?.Celebrate(weaponId);
        else Refresh();
    }

    public void OnClickEquip() => GarageShop.Equip(_subject!.Id, Refresh);

    public void OnClickUnequip()
    {
        GarageShop.Unequip();
        Refresh();
    }

    public void OnClickWeaponShowRoom() => ShowRoomWeapon.Instance?.ShowWeapon(_subject!.Id);

    private void Act(bool hasChanged)
    {
        if (!hasChanged) MenuManager.Instance?.PlayAudioNegative();
        Refresh();
    }

    /// <summary>
    /// For a level that has come, whoever saw it first: this page or the card in the hangar. Each stage that is done is a step, and the way
    /// leads on to the next one.
    /// </summary>
    public void Rejoice(UpgradeSubject subject)
    {
        if (!UpgradeDoneAudio.IsPlaying) UpgradeDoneAudio.Play(); // several may end at once
        if (!subject.IsMilestone) return;
        AudioController.Instance?.PlayUpgradeComplete();
        AchievementController.DoAchievementStep();
        BottomPanelController.Instance?.PlayParticleBurst(subject.Kind);
        if (subject.Kind != _kind) Hubs?.Forget(subject.Kind);
        else
        {
            Levels.Burst(subject.Level);
            if (_kind != TankUpgradeEnum.Weapon) Hubs?.GoTo(subject.Stage - 1);
        }
    }
}
