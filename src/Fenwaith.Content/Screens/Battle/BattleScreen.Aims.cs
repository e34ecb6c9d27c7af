namespace Fenwaith.Content;

// Flags and bases: where they are, what becomes of them.
public static partial class BattleScreen
{
    /// <summary>From the upper edge to what stands below the states of both sides.</summary>
    private const float BelowStates = 122;

    /// <summary>A line of news that goes again by itself.</summary>
    private static Node News(string name, Phrase words, Color color)
    {
        var comes = new Motions(playsAtOnce: true) { { "", new Motion(0.2f, static (node, at) => node.LocalScale = new(0.85f + 0.15f * MathF.Sqrt(at))) } };
        var news = Kit.Row(Parts.Sign(Signs.Flag, 26, color), Kit.Text(words, Theme.Lead, weight: FontWeight.SemiBold))
            .Gap(12).Pad(26, 0).High(54).With(Frames.Panel(27), comes).Named(name);
        news.IsOn = false;
        return news;
    }

    /// <summary>Fills while the player takes a flag, or wins with one.</summary>
    private static Node ClaimBar()
    {
        var (text, progress) = (Frames.Text("", Theme.Lead, weight: FontWeight.SemiBold), new Plate());
        var bar = Kit.Column(Kit.Row(Parts.Sign(Signs.Flag, 26, Theme.Action), Kit.Text(text)).Gap(12), Parts.Bar(progress, Theme.Action, 14))
            .Gap(8).Pad(20, 9).With(Frames.Panel());
        bar.IsOn = false;
        return Kit.Column(bar).With(new FlagClaimBar { Panel = bar, Text = text, Progress = new(progress) }).Named("FlagClaim");
    }

    /// <summary>What is left of both bases while somebody takes one.</summary>
    /// <param name="words">For whoever takes it; all others read whose it is.</param>
    private static Node BaseBar(string name, float width, Phrase? words = null)
    {
        var (own, enemies, percents, warning) = (new Plate(), new Plate(), Frames.Number("", Theme.Lead), new Sign { Sketch = Signs.Tower, Color = Theme.Text });
        var text = Frames.Text(words ?? Phrase.Same(""), Theme.Lead, weight: FontWeight.SemiBold);
        var bar = Kit.Column(Kit.Text(text), Kit.Row(
            Parts.Bar(own, Theme.Friend, 14).Wide(width), new Node("Warning") { warning }.Size(26, 26),
            Kit.Text(percents).Wide(66), Parts.Bar(enemies, Theme.Enemy, 14).Wide(width)).Gap(12).High(26)).Across(0).Pad(20, 6).With(Frames.Panel(22));
        bar.IsOn = false;
        var progress = new BaseProgressbar
        {
            MyProgress = new(own), EnemyProgress = new(enemies), Percents = percents, WarrningImage = warning, News = words == null ? text : null,
        };
        return new Node(name, size: new(0, 0)) { progress, bar.Pin(0.5f, 1) }.Pin(0.5f, 1, 0, BelowStates);
    }

    /// <summary>The state of both stands below the score, ours on the left.</summary>
    private static void AddMarks(Node screen, Node minimap, bool hasFlags)
    {
        var ours = Mark(screen, minimap, isEnemy: false, hasFlags, other: null);
        var theirs = Mark(screen, minimap, isEnemy: true, hasFlags, other: ours);
        screen.Add(Kit.Row(ours.Panel, theirs.Panel).Gap(8).With(ours, theirs).Pin(0.5f, 1, 0, 84).Named("Aims"));
    }

    private static CtfMark Mark(Node screen, Node minimap, bool isEnemy, bool hasFlag, CtfMark? other)
    {
        var (color, sketch) = (isEnemy ? Theme.Enemy : Theme.Friend, hasFlag ? Signs.Flag : Signs.Tower);
        var (ring, metres, state) = (new Arc { Width = 5, Color = Theme.Action }, Frames.Number("", Theme.Small), Frames.Text("", Theme.Small, weight: FontWeight.SemiBold));
        var alarm = Frames.Stretched("Alarm", new Plate { Radius = 15, Color = (isEnemy ? Theme.Action : Theme.Bad).Fade(0.55f) }, on: false);
        metres.HasShade = true;
        var arrow = new Node("Arrow", size: new(74, 74)) { new Node("Tip", size: new(20, 14)) { new Sign { Sketch = _tip, Color = color } }.Pin(0.5f, 1) };
        var mark = new Node("Mark", size: new(46, 46))
        {
            new Plate { Radius = 23, Color = ((Color)0x0C1220).Fade(0.72f), Line = color, LineBottom = color, LineWidth = 2 },
            new Node("Sign") { new Sign { Sketch = sketch, Color = color } }.Fill(11), new Node("Ring") { ring }.Fill(-4), arrow,
            new Node("Metres", at: new(0, -37, 0), size: new(90, 22)) { metres },
        };
        var panel = Kit.Row(alarm, Parts.Sign(sketch, 18, color), Kit.Text(state)).Gap(8).Pad(13, 0).High(30)
            .With(new Plate { Radius = 15, Color = ((Color)0x0C1220).Fade(0.6f) }).Named(isEnemy ? "Theirs" : "Ours");
        var dot = new Node("Aim", size: new(17, 17)) { new Sign { Sketch = sketch, Color = color } };
        minimap.Find("Land")!.Add(dot);
        screen.Find("OtmLayer")!.Add(mark);
        return new()
        {
            IsEnemy = isEnemy, Other = other, Edges = SystemUtils.IsMobilePlatform ? new(210, 250, 232) : new(122, 206, 232),
            Mark = mark, Arrow = arrow, Metres = metres, Ring = new(ring), Panel = panel, State = state, Alarm = alarm, Dot = dot,
        };
    }

    /// <summary>Points away from the mark.</summary>
    private static readonly Sketch _tip = new(new SketchPart([new(12, 2), new(22, 22), new(2, 22)], Width: 0));
}
