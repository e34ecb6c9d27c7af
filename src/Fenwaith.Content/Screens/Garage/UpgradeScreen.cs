namespace Fenwaith.Content;

/// <summary>One part of the vehicle: what the next level brings, what it costs, and how long it takes.</summary>
public static class UpgradeScreen
{
    private const int MostLines = 4;

    private static readonly (TankUpgradeEnum Kind, Phrase Name, Sketch Sign)[] _kinds =
    [
        (TankUpgradeEnum.Weapon, Words.Cannon, Signs.Shell), (TankUpgradeEnum.Missiles, Words.Missiles, Signs.Rocket), (TankUpgradeEnum.Shield, Words.Armor, Signs.Shield),
        (TankUpgradeEnum.Engine, Words.Engine, Signs.Engine), (TankUpgradeEnum.Range, Words.Sensors, Signs.Sensor),
    ];

    /// <summary>The longest row on the ring is that of the cannons of a league.</summary>
    private static readonly int _mostOnRing = Enumerable.Range(1, 3).Max(static league => WeaponManager.Instance.GetPrimaryWeaponLeagueIDList(league).Count);

    public static Node Build()
    {
        UpgradeuUI page = null!;
        var marks = new Dictionary<TankUpgradeEnum, Node>();
        var head = Dialogs.Head(Words.Upgrades, static () => UpgradeuUI.Instance?.GoBack()).SlidesFrom(Slides.Up, out var above);
        var wallet = Offers.Wallet().SlidesFrom(Slides.Up, out var aboveRight);
        var panel = Dialogs.SidePanel(hasWallet: true,
            Title(out var title), Level(out var levels), Kit.Space(), Lines(out var lines), Kit.Space(), Frames.Rule(), Time(out var time), Offers.Foot(out var offer),
            Cannon(() => page, out var cannon)).Gap(16).SlidesFrom(Slides.Right, out var beside);
        var kinds = Kit.Column([.. _kinds.Select(kind => Kit.Middle(80, Parts.Sign(kind.Sign, 38)).Press(() => page.Open(kind.Kind)).And(marks[kind.Kind] = Parts.Chosen()).Named(kind.Name.Name))])
            .Across(0).Pin(0, 0.5f, Theme.ScreenMargin).Named("Kinds").SlidesFrom(Slides.Left, out var left);
        var pager = Kit.Row(Choices.Pager(_mostOnRing, by => page.Turn(by), out var view)).Pin(0.5f, 0, Pages.AsidePanel, 44).SlidesFrom(Slides.Down, out var under);
        var speaker = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/upgrade") };
        var upgrades = Pages.Sliding("UpgradePanel", out var slide, [above, aboveRight, beside, left, under], Pages.Thing(by => page.Turn(by)), head, wallet, kinds, pager, panel);
        page = new()
        {
            Slide = slide, KindMarks = marks, KindNames = _kinds.ToDictionary(static kind => kind.Kind, static kind => kind.Name), Title = title, Levels = levels, Descriptions = lines,
            Time = time, Offer = offer, Cannon = cannon, Pager = view, UpgradeDoneAudio = speaker,
        };
        return upgrades.With(speaker, page);
    }

    private static Node Title(out UpgradeTitle title)
    {
        var (name, tier) = (Frames.Text("", Theme.Title, side: -1, weight: FontWeight.SemiBold).Wrapped(), new Label());
        var state = Frames.Text("", Theme.Small, Theme.Good.Mix(Color.White, 0.25f), weight: FontWeight.SemiBold);
        var chip = Kit.Row(Kit.Text(state)).Pad(13, 0).High(32).With(new Plate { Radius = 16, Color = Theme.Good.Fade(0.2f) }).Named("Chip");
        var plate = Parts.Tier(tier);
        title = new() { UpgradeName = name, Tier = plate, TierLabel = tier, Chip = chip, ChipLabel = state };
        return Kit.Row(plate, Kit.Text(name).Grow(), chip).Gap(12).With(title).Named("Title");
    }

    private static Node Time(out UpgradeClock time)
    {
        var (duration, left, bar) = (Frames.Text("", side: -1), Frames.Number("", Theme.Title), new Plate());
        var lasts = Kit.Row(Parts.Sign(Signs.Clock, 24, Theme.Soft), Kit.Text(duration), Kit.Space(), Kit.Text(Words.GoesOn, Theme.Small, Theme.Soft)).Gap(12).Named("Duration");
        var running = Kit.Column(
            Kit.Row(Parts.Sign(Signs.Clock, 26, Theme.Action), Kit.Text(Words.UpgradeRunning, Theme.Body, Theme.Soft), Kit.Space(), Kit.Text(left)).Gap(12),
            Parts.Bar(bar, Theme.Action, 10)).Gap(14).Pad(20, 18).Sunken(12).Named("Countdown");
        return Kit.Column(lasts, running).Gap(0).With(time = new() { Duration = lasts, DurationLabel = duration, Countdown = running, TimeUpgrade = left, TimeBar = bar }).Named("Time");
    }

    private static Node Cannon(Func<UpgradeuUI> page, out CannonButtons cannon)
    {
        var equip = Buttons.Quiet(Words.Mount, () => page().OnClickEquip()).WhenSeen();
        var unequip = Buttons.Quiet(Words.Remove, () => page().OnClickUnequip()).WhenSeen();
        return Dialogs.Answers(Buttons.Quiet(Words.TryIt, () => page().OnClickWeaponShowRoom(), Signs.Scope), equip, unequip)
            .With(cannon = new() { EquipButton = equip, UnequipButton = unequip }).Named("CannonButtons");
    }

    /// <summary>One mark for each level, in groups of five: the stages.</summary>
    private static Node Level(out UpgradeLevels levels)
    {
        var (reached, coming, bursts) = (new Node[UpgradePrices.MaxLevel], new Node[UpgradePrices.MaxLevel], new Motions[UpgradeSubject.Stages]);
        var (level, marks) = (Frames.Text("", Theme.Title, weight: FontWeight.SemiBold), Kit.Row().Gap(12).Named("Marks"));
        for (var stage = 0; stage < UpgradeSubject.Stages; stage++)
            marks.Add(Kit.Row([.. Enumerable.Range(stage * UpgradeSubject.LevelsOfStage, UpgradeSubject.LevelsOfStage).Select(Mark)]).Gap(4).Grow().And(LightBurst.Build(out bursts[stage])));
        return Kit.Column(
            Kit.Row(Kit.Text(Words.Level, Theme.Body, Theme.Soft), Kit.Space(), Kit.Text(level), Kit.Text(Words.OfLevels.With(UpgradePrices.MaxLevel), Theme.Small, Theme.Soft)), marks)
            .Gap(9).With(levels = new() { Level = level, LitMarks = reached, NextMarks = coming, Bursts = bursts }).Named("Level");

        Node Mark(int at) => new Node("Mark")
        {
            new Plate { Radius = 3, Color = Theme.Well },
            (coming[at] = Frames.Stretched("Next", new Plate { Radius = 3, Color = Theme.Good.Fade(0.4f) }, on: false)),
            (reached[at] = Frames.Stretched("Lit", new Plate { Radius = 3, Color = Theme.Good }, on: false)),
        }.High(12).Grow();
    }

    /// <summary>Each value now and after the next level.</summary>
    private static Node Lines(out UpgradeDescription[] lines)
    {
        lines = new UpgradeDescription[MostLines];
        var column = Kit.Column().Gap(22).Named("Lines");
        for (var i = 0; i < MostLines; i++)
        {
            var (name, now, next, share, more) = (Frames.Text("", Theme.Body, Theme.Soft, side: -1), Frames.Text("", Theme.Body, weight: FontWeight.SemiBold), Frames.Text("", Theme.Lead, Theme.Good, weight: FontWeight.SemiBold), new Plate(), new Plate());
            var arrow = Parts.Sign(Signs.Right, 15, Theme.Faint);
            lines[i] = new() { StatName = name, BaseValue = now, PlusValue = next, Arrow = arrow, ActualProgressBar = share, nextProgressBar = more };
            column.Add(Kit.Column(Kit.Row(Kit.Text(name), Kit.Space(), Kit.Text(now), arrow, Kit.Text(next)), Parts.Bar(share, Theme.Text, behind: more)).Gap(7).With(lines[i]));
        }
        return column;
    }
}
