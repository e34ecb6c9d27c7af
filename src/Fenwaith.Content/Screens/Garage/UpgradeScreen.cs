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
        var (name, tier, chip, level) = (Frames.Text("", Theme.Title, side: -1, weight: FontWeight.SemiBold), new Label(), new Label(), Frames.Text("", Theme.Title, weight: FontWeight.SemiBold));
        var (duration, countdown, time) = (Frames.Text("", side: -1), Frames.Number("", Theme.Title), new Plate());
        var tierNode = Parts.Tier(tier);
        var chipNode = Kit.Row(Kit.Text(Style(chip))).Pad(13, 0).High(32).With(new Plate { Radius = 16, Color = Theme.Good.Fade(0.2f) }).Named("Chip");
        var equip = Buttons.Quiet(Words.Mount, () => page.OnClickEquip());
        var unequip = Buttons.Quiet(Words.Remove, () => page.OnClickUnequip());
        var weapons = Dialogs.Answers(Buttons.Quiet(Words.TryIt, () => page.OnClickWeaponShowRoom(), Signs.Scope), equip, unequip);
        var lasts = Kit.Row(Parts.Sign(Signs.Clock, 24, Theme.Soft), Kit.Text(duration), Kit.Space(), Kit.Text(Words.GoesOn, Theme.Small, Theme.Soft)).Gap(12).Named("Duration");
        var running = Kit.Column(
            Kit.Row(Parts.Sign(Signs.Clock, 26, Theme.Action), Kit.Text(Words.UpgradeRunning, Theme.Body, Theme.Soft), Kit.Space(), Kit.Text(countdown)).Gap(12),
            Parts.Bar(time, Theme.Action, 10)).Gap(14).Pad(20, 18).Sunken(12).Named("Countdown");

        var head = Dialogs.Head(Words.Upgrades, static () => UpgradeuUI.Instance?.GoBack()).SlidesFrom(Slides.Up, out var above);
        var wallet = Offers.Wallet().Pin(1, 1, Theme.ScreenMargin, Theme.ScreenMargin).SlidesFrom(Slides.Up, out var aboveRight);
        var panel = Dialogs.SidePanel(hasWallet: true,
            Kit.Row(tierNode, Kit.Text(name), Kit.Space(), chipNode).Gap(12), Level(level, out var lit, out var next), Kit.Space(), Lines(out var lines), Kit.Space(),
            Frames.Rule(), lasts, running, Offers.Foot(out var offer), weapons).Gap(16).SlidesFrom(Slides.Right, out var beside);
        var kinds = Kit.Column([.. _kinds.Select(kind => Kit.Middle(80, Parts.Sign(kind.Sign, 38)).Press(() => page.Open(kind.Kind)).And(marks[kind.Kind] = Parts.Chosen()).Named(kind.Name.Name))])
            .Across(0).Pin(0, 0.5f, Theme.ScreenMargin).Named("Kinds").SlidesFrom(Slides.Left, out var left);
        var pager = Kit.Row(Choices.Pager(_mostOnRing, by => page.Turn(by), out var view)).Pin(0.5f, 0, Pages.AsidePanel, 44).SlidesFrom(Slides.Down, out var under);
        var speaker = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/upgrade") };
        page = new()
        {
            KindMarks = marks, KindNames = _kinds.ToDictionary(static kind => kind.Kind, static kind => kind.Name), UpgradeName = name, Tier = tierNode, TierLabel = tier,
            Chip = chipNode, ChipLabel = chip, Level = level, LitMarks = lit, NextMarks = next, Descriptions = lines, Duration = lasts, DurationLabel = duration,
            Countdown = running, TimeUpgrade = countdown, TimeBar = time, Offer = offer, Pager = view, WeaponButtons = weapons, EquipButton = equip, UnequipButton = unequip,
            UpgradeDoneAudio = speaker, Slide = Together(out var root, Pages.Thing(by => page.Turn(by)), above, aboveRight, beside, left, under),
        };
        return root.With(speaker, page).And(head, wallet, kinds, pager, panel);

        static Label Style(Label label)
        {
            (label.FontSize, label.Weight, label.Color) = (Theme.Small, FontWeight.SemiBold, Theme.Good.Mix(Color.White, 0.25f));
            return label;
        }
    }

    private static Motions Together(out Node page, Node thing, params ReadOnlySpan<Motions> slides)
    {
        page = Pages.Sliding("UpgradePanel", out var slide, slides, thing);
        return slide;
    }

    /// <summary>One mark for each level, in groups of five: the stages.</summary>
    private static Node Level(Label level, out Node[] lit, out Node[] next)
    {
        var (reached, coming) = (new Node[UpgradePrices.MaxLevel], new Node[UpgradePrices.MaxLevel]);
        var marks = Kit.Row().Gap(12).Named("Marks");
        for (var stage = 0; stage < UpgradeSubject.Stages; stage++)
            marks.Add(Kit.Row([.. Enumerable.Range(stage * UpgradeSubject.LevelsOfStage, UpgradeSubject.LevelsOfStage).Select(Mark)]).Gap(4).Grow());
        (lit, next) = (reached, coming);
        return Kit.Column(
            Kit.Row(Kit.Text(Words.Level, Theme.Body, Theme.Soft), Kit.Space(), Kit.Text(level), Kit.Text(Words.OfLevels.With(UpgradePrices.MaxLevel), Theme.Small, Theme.Soft)), marks).Gap(9).Named("Level");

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
