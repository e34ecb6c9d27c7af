namespace Fenwaith.Content;

// Flags and bases: their markers, their states, and the progress bars for capturing them.
public static partial class BattleScreen
{
    /// <summary>Distance from the top of the screen to the row below the score.</summary>
    private const float BelowScore = 84;
    /// <summary>Distance from the top of the screen to the row below the states of flags or bases.</summary>
    private const float BelowStates = 122;

    /// <summary>A message about a flag. It is hidden until the game shows it for a moment.</summary>
    private static Node FlagMessage(string name, Phrase words, Color color)
    {
        var growing = new Animation(0.2f, static (node, at) => node.LocalScale = new(0.85f + 0.15f * MathF.Sqrt(at)));
        var news = Kit.Row().Gap(12).Pad(26, 0).Height(54).Named(name).And(
            Parts.Icon(IconSet.Flag, 26, color),
            Kit.Text(words, Theme.Lead, weight: FontWeight.SemiBold));
        news.With(Frames.Panel(27), new Animator(playsAtOnce: true) { { "", growing } }).IsOn = false;
        return news;
    }

    /// <summary>The progress bar for taking a flag and for delivering it.</summary>
    private static Node FlagProgressBar()
    {
        var progress = new RoundBox();
        var bar = Kit.Column().Gap(8).Pad(20, 9).With(Frames.Panel()).And(
            Kit.Row().Gap(12).And(
                Parts.Icon(IconSet.Flag, 26, Theme.Action),
                Kit.Text(out var text, Theme.Lead, weight: FontWeight.SemiBold)),
            Parts.Bar(progress, Theme.Action, 14));
        bar.IsOn = false;
        return Kit.Column(bar).With(new FlagClaimBar { Panel = bar, Text = text, Progress = new(progress) }).Named("FlagClaim");
    }

    /// <summary>
    /// Two progress bars that show how much is left of both teams' bases. They are visible while a base is being captured.
    /// </summary>
    /// <param name="words">Advice for a player who is capturing a base. If it is null, the text says whose base is under attack.</param>
    private static Node BaseBar(string name, float width, Phrase? words = null)
    {
        var (own, enemies) = (new RoundBox(), new RoundBox());
        var warning = new Icon { Shape = IconSet.Tower, Color = Theme.Text };
        var text = Frames.Text(words ?? Phrase.Untranslated(""), Theme.Lead, weight: FontWeight.SemiBold);
        var bar = Kit.Column().CrossAlign(0).Pad(20, 6).With(Frames.Panel(22)).And(
            Kit.Text(text),
            Kit.Row().Gap(12).Height(26).And(
                Parts.Bar(own, Theme.Friend, 14).Width(width),
                new Node("Warning") { warning }.Size(26, 26),
                Kit.Number(out var percents, Theme.Lead).Width(66),
                Parts.Bar(enemies, Theme.Enemy, 14).Width(width)));
        bar.IsOn = false;
        var progress = new BaseProgressbar
        {
            MyProgress = new(own),
            EnemyProgress = new(enemies),
            Percents = percents,
            WarrningImage = warning,
            StatusLabel = words == null ? text : null,
        };
        return new Node(name, size: new(0, 0)) { progress, bar.Pin(0.5f, 1) }.Pin(0.5f, 1, 0, BelowStates);
    }

    /// <summary>
    /// Adds a marker for each team's flag or base, and shows the state of both below the score. The player's own team is on the left.
    /// </summary>
    private static void AddObjectiveMarkers(Node screen, Node minimap, bool hasFlags)
    {
        var ours = Mark(screen, minimap, isEnemy: false, hasFlags, other: null);
        var theirs = Mark(screen, minimap, isEnemy: true, hasFlags, other: ours);
        screen.Add(Kit.Row(ours.Panel, theirs.Panel).Gap(8).With(ours, theirs).Pin(0.5f, 1, 0, BelowScore)
            .Named("Aims"));
    }

    private static ObjectiveMarker Mark(Node screen, Node minimap, bool isEnemy, bool hasFlag, ObjectiveMarker? other)
    {
        var color = isEnemy ? Theme.Enemy : Theme.Friend;
        var sketch = hasFlag ? IconSet.Flag : IconSet.Tower;

        var ring = new Arc { Width = 5, Color = Theme.Action };
        var countdown = Frames.Number("", Theme.Lead);
        var metres = Frames.Number("", Theme.Small);
        metres.HasOutline = true;
        var tip = new Node("Tip", size: new(20, 14)) { new Icon { Shape = _arrowhead, Color = color } }.Pin(0.5f, 1);
        var arrow = new Node("Arrow", size: new(74, 74)) { tip };
        var mark = new Node("Mark", size: new(46, 46))
        {
            new RoundBox
            {
                Radius = 23,
                Color = _labelBackground.Fade(0.72f),
                BorderColor = color,
                LineBottom = color,
                LineWidth = 2,
            },
            new Node("Sign") { new Icon { Shape = sketch, Color = color } }.Fill(11).As(out var sign),
            new Node("Countdown") { countdown }.Fill(),
            new Node("Ring") { ring }.Fill(-4),
            arrow,
            new Node("Metres", at: new(0, -37, 0), size: new(90, 22)) { metres },
        };
        screen.Find("Marks")!.Add(mark);

        var dot = new Node("Aim", size: new(17, 17)) { new Icon { Shape = hasFlag ? _flagOnMap : _baseOnMap, Color = color } };
        minimap.Find("Land")!.Add(dot);

        var light = new RoundBox { Radius = 15, Color = (isEnemy ? Theme.Action : Theme.Bad).Fade(0.55f) };
        var panel = Kit.Row().Gap(8).Pad(13, 0).Pill(30, _labelBackground.Fade(0.8f)).Named(isEnemy ? "Theirs" : "Ours");
        panel.And(
            Frames.Stretched("Alarm", light, on: false).As(out var alarm),
            Parts.Icon(sketch, 18, color),
            // the text may be as red as the alarm behind it, so it needs an outline
            Kit.Text(out var state, Theme.Small, weight: FontWeight.SemiBold, hasShade: true));
        return new()
        {
            IsEnemy = isEnemy,
            Other = other,
            Edges = SystemUtils.IsMobilePlatform ? new(210, 250, 232) : new(122, 206, 232),
            Mark = mark,
            Arrow = arrow,
            Metres = metres,
            Ring = new(ring),
            StatusIcon = sign,
            Countdown = countdown,
            Panel = panel,
            State = state,
            Alarm = alarm,
            Dot = dot,
        };
    }

    // Icons for the minimap. Like the icons of vehicles, they have dark outlines, because colour-blind players can't tell red from sand.
    private static readonly VectorIcon _flagOnMap = WithRim(IconSet.Flag), _baseOnMap = WithRim(IconSet.Tower);

    private static VectorIcon WithRim(VectorIcon sketch) =>
        new([.. sketch.Parts.Select(static part => part with { Width = part.Width + 4, Light = -0.85f }), .. sketch.Parts]);

    /// <summary>An arrowhead that points away from the centre of the marker.</summary>
    private static readonly VectorIcon _arrowhead = new(new IconPart([new(12, 2), new(22, 22), new(2, 22)], Width: 0));
}
