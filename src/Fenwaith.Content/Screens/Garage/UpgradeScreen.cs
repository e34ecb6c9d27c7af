namespace Fenwaith.Content;

/// <summary>
/// The page for upgrading one part of the vehicle. It shows what the next level improves, what it costs and how long it takes.
/// </summary>
public static class UpgradeScreen
{
    private const int MaxRows = 4;

    /// <summary>
    /// The vehicle parts that can be upgraded, each with the headline for its upgrades. Cannons show their own names instead.
    /// </summary>
    private static readonly (TankUpgradeEnum Kind, Phrase Name, Phrase Title, VectorIcon Sign)[] _kinds =
    [
        (TankUpgradeEnum.Weapon,   Words.Cannon,   Words.Cannon,       IconSet.Shell),
        (TankUpgradeEnum.Missiles, Words.Missiles, Words.MissileLevel, IconSet.Rocket),
        (TankUpgradeEnum.Shield,   Words.Armor,    Words.ArmorLevel,   IconSet.Shield),
        (TankUpgradeEnum.Engine,   Words.Engine,   Words.EngineLevel,  IconSet.Engine),
        (TankUpgradeEnum.Range,    Words.Sensors,  Words.SensorsLevel, IconSet.Sensor),
    ];

    /// <summary>Number of dots in the pager. The longest list that it shows contains all cannons of a league.</summary>
    private static readonly int _maxPagerDots =
        Enumerable.Range(1, 3).Max(static league => WeaponManager.Instance.GetPrimaryWeaponLeagueIDList(league).Count);

    public static Node Build()
    {
        UpgradeuUI page = null!;
        var head = Dialogs.Header(Words.Upgrades, static () => UpgradeuUI.Instance?.GoBack())
            .SlidesFrom(Slides.Up, out var above);
        var wallet = Offers.Wallet().SlidesFrom(Slides.Up, out var aboveRight);
        var kinds = Kinds(kind => page.Open(kind), out var marks)
            .SlidesFrom(Slides.Left, out var left);
        var panel = Dialogs.SidePanel(hasWallet: true,
            BuildTitle(out var title),
            BuildLevelMarks(out var levels),
            Kit.Space(),
            Lines(out var lines),
            Kit.Space(),
            Frames.Rule(),
            Kit.Lines(Words.StageBrings.With(UpgradableItem.LevelsPerStage), Theme.Small, Theme.Soft)
                .As(out var promise),
            Time(out var time),
            Offers.BuyPanel(out var offer),
            Cannon(() => page, out var cannon));
        panel.Gap(16).SlidesFrom(Slides.Right, out var beside);
        var pager = Kit.Row(Choices.Pager(_maxPagerDots, by => page.SwitchItem(by), out var view));
        pager.Pin(0.5f, 0, Pages.BesidePanelX, 44).SlidesFrom(Slides.Down, out var under);

        ReadOnlySpan<Animator> slides = [above, aboveRight, beside, left, under];
        var thing = Pages.SubjectArea(by => page.SwitchItem(by));
        var upgrades = Pages.Sliding("UpgradePanel", out var slide, slides, thing, head, wallet,
            kinds, pager, panel);
        var speaker = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/upgrade") };
        page = new()
        {
            Slide = slide,
            KindMarks = marks,
            StageTitles = _kinds.ToDictionary(static kind => kind.Kind, static kind => kind.Title),
            Title = title,
            Levels = levels,
            Descriptions = lines,
            ExtraCostNote = promise,
            Time = time,
            Offer = offer,
            Cannon = cannon,
            Pager = view,
            UpgradeDoneAudio = speaker,
        };
        return upgrades.With(speaker, page);
    }

    private static Node Kinds(Action<TankUpgradeEnum> open, out Dictionary<TankUpgradeEnum, Node> marks)
    {
        marks = [];
        var column = Kit.Column().CrossAlign(0).Pin(0, 0.5f, Theme.ScreenMargin).Named("Kinds");
        foreach (var (kind, name, _, sign) in _kinds)
        {
            var part = Kit.Middle(80, Parts.Icon(sign, 38)).Clickable(() => open(kind)).Named(name.Name);
            column.Add(part.And(marks[kind] = Parts.Chosen()));
        }
        return column;
    }

    private static Node BuildTitle(out UpgradeTitle title)
    {
        var name = Frames.Text("", Theme.Title, side: -1, weight: FontWeight.SemiBold).Wrapped();
        var row = Kit.Row().Gap(12).Named("Title").And(
            Parts.Tier(out var tier),
            Kit.Text(name).Grow(),
            Parts.Chip(out var state, Theme.Good).As(out var chip));
        title = new() { UpgradeName = name, Tier = tier, StatusBadge = chip, StatusLabel = state };
        return row.With(title);
    }

    /// <summary>Shows how long the next upgrade takes, or how much time is left while an upgrade is running.</summary>
    private static Node Time(out UpgradeClock time)
    {
        var lasts = Kit.Row().Gap(12).Named("Duration").And(
            Parts.Icon(IconSet.Clock, 24, Theme.Soft),
            Kit.Text(out var duration, side: -1),
            Kit.Space(),
            Kit.Text(Words.RunsWhileAway, Theme.Small, Theme.Soft));
        var bar = new RoundBox();
        var running = Kit.Column().Gap(14).Pad(20, 18).Sunken(12).Named("Countdown").And(
            Kit.Row().Gap(12).And(
                Parts.Icon(IconSet.Clock, 26, Theme.Action),
                Kit.Text(Words.UpgradeRunning, Theme.Body, Theme.Soft),
                Kit.Space(),
                Kit.Number(out var left, Theme.Title)),
            Parts.Bar(bar, Theme.Action, 10));
        time = new()
        {
            Duration = lasts,
            DurationLabel = duration,
            Countdown = running,
            TimeUpgrade = left,
            TimeBar = bar,
        };
        return Kit.Column(lasts, running).Gap(0).With(time).Named("Time");
    }

    private static Node Cannon(Func<UpgradeuUI> page, out CannonButtons cannon)
    {
        var buttons = Dialogs.Answers(
            Buttons.Secondary(Words.TryCannon, () => page().OnClickWeaponShowRoom(), IconSet.Scope),
            Buttons.Secondary(Words.Mount, () => page().OnClickEquip()).EnabledOnceSeen().As(out var equip),
            Buttons.Secondary(Words.Remove, () => page().OnClickUnequip()).EnabledOnceSeen().As(out var unequip));
        cannon = new() { EquipButton = equip, UnequipButton = unequip };
        return buttons.With(cannon).Named("CannonButtons");
    }

    /// <summary>Shows a mark for each upgrade level, grouped by stages.</summary>
    private static Node BuildLevelMarks(out UpgradeLevels levels)
    {
        var reached = new Node[UpgradePrices.MaxLevel];
        var coming = new Node[UpgradePrices.MaxLevel];
        var bursts = new Animator[UpgradableItem.Stages];
        var marks = Kit.Row().Gap(12).Named("Marks");
        for (var stage = 0; stage < UpgradableItem.Stages; stage++)
        {
            var places = Enumerable.Range(stage * UpgradableItem.LevelsPerStage, UpgradableItem.LevelsPerStage);
            marks.Add(Kit.Row([.. places.Select(Mark)]).Gap(4).Grow()
                .And(LightBurst.Build(out bursts[stage])));
        }
        var part = Kit.Column().Gap(9).Named("Level").And(
            Kit.Row(
                Kit.Text(Words.Upgrades, Theme.Body, Theme.Soft),
                Kit.Space(),
                Kit.Text(out var level, Theme.Title, weight: FontWeight.SemiBold),
                Kit.Text(Words.OfLevels.With(UpgradePrices.MaxLevel), Theme.Small, Theme.Soft)),
            marks);
        levels = new() { Level = level, LitMarks = reached, NextMarks = coming, StageEffects = bursts };
        return part.With(levels);

        Node Mark(int at) => new Node("Mark")
        {
            new RoundBox { Radius = 3, Color = Theme.Well },
            (coming[at] = Frames.Stretched("Next", new RoundBox { Radius = 3, Color = Theme.Good.Fade(0.4f) }, on: false)),
            (reached[at] = Frames.Stretched("Lit", new RoundBox { Radius = 3, Color = Theme.Good }, on: false)),
        }.Height(12).Grow();
    }

    private static Node Lines(out UpgradeDescription[] lines)
    {
        lines = new UpgradeDescription[MaxRows];
        var column = Kit.Column().Gap(22).Named("Lines");
        for (var i = 0; i < MaxRows; i++) column.Add(Line(out lines[i]));
        return column;
    }

    /// <summary>
    /// Shows one of the vehicle's stats: its current value, its value after the next level and, in a fainter colour, its value at the end
    /// of the stage.
    /// </summary>
    private static Node Line(out UpgradeDescription line)
    {
        var (share, more) = (new RoundBox(), new RoundBox());
        var part = Kit.Column().Gap(7).And(
            Kit.Row(
                Kit.Text(out var name, Theme.Body, Theme.Soft, side: -1),
                Kit.Space(),
                Kit.Text(out var now, Theme.Body, weight: FontWeight.SemiBold),
                Parts.Icon(IconSet.Right, 15, Theme.Faint).As(out var arrow),
                Kit.Text(out var next, Theme.Lead, Theme.Good, weight: FontWeight.SemiBold),
                Kit.Row(Kit.Text(Phrase.Untranslated("/"), Theme.Small, Theme.Faint),
                    Kit.Text(out var last, Theme.Small, Theme.Faint)).As(out var further)),
            Parts.Bar(share, Theme.Text, behind: more));
        line = new()
        {
            StatName = name,
            BaseValue = now,
            PlusValue = next,
            Arrow = arrow,
            MaxValue = last,
            StageEndValue = further,
            ActualProgressBar = share,
            nextProgressBar = more,
        };
        return part.With(line);
    }
}
