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
    public required IReadOnlyDictionary<TankUpgradeEnum, Phrase> KindNames { get; init; }

    public required Label UpgradeName { get; init; }
    public required Node Tier { get; init; }
    public required Label TierLabel { get; init; }

    /// <summary>A short state beside the name.</summary>
    public required Node Chip { get; init; }
    public required Label ChipLabel { get; init; }

    public required Label Level { get; init; }

    /// <summary>One for each level: those that are reached, and the next one.</summary>
    public required IReadOnlyList<Node> LitMarks { get; init; }
    public required IReadOnlyList<Node> NextMarks { get; init; }
    public required IReadOnlyList<UpgradeDescription> Descriptions { get; init; }

    /// <summary>How long the next level takes.</summary>
    public required Node Duration { get; init; }
    public required Label DurationLabel { get; init; }

    /// <summary>The running upgrade.</summary>
    public required Node Countdown { get; init; }
    public required Label TimeUpgrade { get; init; }
    public required Plate TimeBar { get; init; }

    public required Offer Offer { get; init; }
    public required PagerView Pager { get; init; }

    /// <summary>Only for cannons.</summary>
    public required Node WeaponButtons { get; init; }
    public required Node EquipButton { get; init; }
    public required Node UnequipButton { get; init; }
    public required Speaker UpgradeDoneAudio { get; init; }

    private TankUpgradeEnum _kind = TankUpgradeEnum.Weapon;
    private UpgradeSubject? _subject;
    private int _second = -1;

    private static int TankId => UserSettings.Instance.SelectedTankId;
    private static CameraPointController? Hubs => CameraPointController.Instance;

    // ---- where the player is ----

    /// <summary>Opens a kind at what the vehicle has of it now.</summary>
    public void Open(TankUpgradeEnum kind)
    {
        _kind = kind;
        if (kind == TankUpgradeEnum.Weapon)
        {
            Hubs?.ShowWeapons(TankId);
            Hubs?.GoTo(Hubs.IndexOf(new TankUpgrades(TankId).WeaponPrimaryID), glides: false);
        }
        else
        {
            Hubs?.ShowStages(kind, TankId);
            Hubs?.GoTo(new UpgradeSubject(kind, TankId, cannonId: 0).Stage - 1, glides: false);
        }
        if (ShowNow) Refresh();
        else ShowPanel();
    }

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
        var subject = _subject = new(_kind, TankId, hubs.ActualWeaponID);
        if (subject.Complete()) Rejoice(subject);
        foreach (var (kind, mark) in KindMarks) mark.IsOn = kind == _kind;
        Pager.Show(hubs.Count, hubs.Index);
        ShowName(subject, hubs);
        ShowLevel(subject);
        ShowOffer(subject, stage: hubs.Index + 1);
        _second = -1;
    }

    private void ShowName(UpgradeSubject subject, CameraPointController hubs)
    {
        var isWeapon = _kind == TankUpgradeEnum.Weapon;
        var isEquipped = isWeapon && GarageShop.IsEquipped(subject.Id);
        UpgradeName.Text = isWeapon ? WeaponManager.Instance.ResolveNameById(subject.Id) : KindNames[_kind];
        Tier.IsOn = isWeapon;
        TierLabel.Text = StringUtils.ToRoman(WeaponManager.Instance.ResolveTierById(subject.Id));
        ChipLabel.Text = subject.IsFull ? Words.Complete : isWeapon ? Words.InUse : Words.StageOf.With(hubs.Index + 1, UpgradeSubject.Stages);
        Chip.IsOn = !isWeapon || isEquipped || subject.IsFull;
        WeaponButtons.IsOn = isWeapon;
        (EquipButton.IsOn, UnequipButton.IsOn) = (isWeapon && !isEquipped && subject.IsOpen(1), isEquipped);
    }

    private void ShowLevel(UpgradeSubject subject)
    {
        var (level, next) = (subject.Level, Math.Min(subject.Level + 1, UpgradePrices.MaxLevel));
        Level.Text = level.ToString(CultureInfo.InvariantCulture);
        for (var i = 0; i < LitMarks.Count; i++) (LitMarks[i].IsOn, NextMarks[i].IsOn) = (i < level, i == level);
        var stats = UpgradeStats.Of(_kind);
        for (var i = 0; i < stats.Count; i++)
            Descriptions[i].Show(stats[i].Name, stats[i].TextAt(subject.Id, level), stats[i].TextAt(subject.Id, next), stats[i].ShareAt(subject.Id, level), stats[i].ShareAt(subject.Id, next));
        var rating = RatingWith(subject);
        Descriptions[stats.Count].Show(Words.VehicleRating, UpgradeRating.ToUiNumber(rating), subject.IsFull ? "" : UpgradeRating.ToUiNumber(UpgradeRating.CalcVR(rating, 1)),
            rating / MostRating, UpgradeRating.CalcVR(rating, 1) / MostRating);
        for (var i = 0; i < Descriptions.Count; i++) Descriptions[i].Node.IsOn = i <= stats.Count;
    }

    /// <summary>Of the vehicle, as if it carried the cannon in view.</summary>
    private static float RatingWith(UpgradeSubject subject)
    {
        var rating = VehicleFigures.RatingOf(TankId);
        return subject.Kind != TankUpgradeEnum.Weapon ? rating : rating - new WeaponVR(TankManager.Instance.GetCannonId(TankId)).CurrentVR + new WeaponVR(subject.Id).CurrentVR;
    }

    private void ShowOffer(UpgradeSubject subject, int stage)
    {
        Countdown.IsOn = subject.IsRunning;
        Duration.IsOn = !subject.IsRunning && !subject.IsFull && subject.IsOpen(stage);
        DurationLabel.Text = InWords(subject.Duration);
        if (subject.Kind == TankUpgradeEnum.Weapon && !subject.IsOpen(stage)) GarageShop.PresentWeapon(subject.Id, Offer, OnClickEquip, OnClickBuyWeapon);
        else if (subject.Kind != TankUpgradeEnum.Weapon && stage > subject.Stage) Offer.Refuse(Words.FinishStage.With(stage - 1));
        else if (!subject.IsOpen(stage)) Offer.Sell(Words.BuyStage, subject.StagePrice(stage), () => Act(subject.TryOpen(stage)));
        else if (subject.IsFull || (subject.Kind != TankUpgradeEnum.Weapon && stage < subject.Stage)) Offer.Hide();
        else if (!subject.IsRunning) Offer.Sell(Words.Upgrade, subject.Price, OnClickUpgrade);
        else if (subject.IsVideoEnough && RewardedAdsManager.IsReady) Offer.Make($"{Words.FinishNow.ToString()}: {Words.ForFree.ToString()}", WatchVideo);
        else Offer.SellForGold(Words.FinishNow, subject.GoldsToFinish, OnClickSkip);
    }

    private static string InWords(TimeSpan time) => time.TotalHours >= 1
        ? string.Create(CultureInfo.InvariantCulture, $"{(int)time.TotalHours}:{time.Minutes:00}:{time.Seconds:00}")
        : string.Create(CultureInfo.InvariantCulture, $"{time.Minutes}:{time.Seconds:00}");

    public override void Frame()
    {
        base.Frame();
        if (!ShowNow || _subject is not { IsRunning: true } subject) return;
        var left = subject.Left;
        if (left == TimeSpan.Zero) Refresh(); // its time has come
        else if ((int)left.TotalSeconds != _second)
        {
            _second = (int)left.TotalSeconds;
            TimeUpgrade.Text = InWords(left);
            TimeBar.Fill = 1 - (float)(left / subject.Duration);
            ShowOffer(subject, stage: Hubs!.Index + 1); // gold is counted by the minutes that are left
        }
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

    /// <summary>Each stage that is done is a step, and the way leads on to the next one.</summary>
    private void Rejoice(UpgradeSubject subject)
    {
        UpgradeDoneAudio.PlayOnce(UpgradeDoneAudio.Sound);
        if (subject.Level % UpgradeSubject.LevelsOfStage != 0) return;
        AudioController.Instance?.PlayUpgradeComplete();
        AchievementController.Instance?.DoAchievementStep();
        if (subject.Kind != TankUpgradeEnum.Weapon && subject.Kind == _kind) Hubs?.GoTo(subject.Stage - 1);
    }
}
