namespace Fenwaith.Content;

// Flags and bases: their markers, their states, and the progress bars for capturing them.
public static partial class BattleScreen
{
    /// <summary>Distance from the top of the screen to the row below the score.</summary>
    private const float ScoreBottom = 84;
    /// <summary>Distance from the top of the screen to the bottom of the row that shows the states of the flags or bases.</summary>
    private const float ObjectiveStatesBottom = 122;

    /// <summary>A message about a flag. It is hidden until the game shows it for a moment.</summary>
    private static Node BuildFlagMessage(string name, Phrase text, Color color)
    {
        var growAnimation = new Animation(0.2f, static (node, progress) => node.LocalScale = new(0.85f + 0.15f * MathF.Sqrt(progress)));
        var message = Layout.Row().Gap(12).Pad(26, 0).Height(54).Named(name).WithChildren(
            UiElements.BuildIcon(IconSet.Flag, 26, color),
            Layout.Text(text, Theme.LeadFontSize, weight: FontWeight.SemiBold));
        message.With(Frames.CreatePanel(27), new Animator(autoPlay: true) { { "", growAnimation } }).IsOn = false;
        return message;
    }

    /// <summary>The progress bar for taking a flag and for delivering it.</summary>
    private static Node BuildFlagProgressBar()
    {
        var progressBar = new RoundedPanel();
        var panel = Layout.Column().Gap(8).Pad(20, 9).With(Frames.CreatePanel()).WithChildren(
            Layout.Row().Gap(12).WithChildren(
                UiElements.BuildIcon(IconSet.Flag, 26, Theme.PrimaryColor),
                Layout.Text(out var text, Theme.LeadFontSize, weight: FontWeight.SemiBold)),
            UiElements.BuildProgressBar(progressBar, Theme.PrimaryColor, 14));
        panel.IsOn = false;
        return Layout.Column(panel).With(new FlagClaimBar { Panel = panel, Text = text, Progress = new(progressBar) }).Named("FlagClaim");
    }

    /// <summary>
    /// Two progress bars that show how much is left of both teams' bases. They are visible while a base is being captured.
    /// </summary>
    /// <param name="advice">Advice for a player who is capturing a base. If it is null, the text says whose base is under attack.</param>
    private static Node BuildBaseProgressBar(string name, float width, Phrase? advice = null)
    {
        var (ownBar, enemyBar) = (new RoundedPanel(), new RoundedPanel());
        var warningIcon = new Icon { Shape = IconSet.Tower, Color = Theme.TextColor };
        var statusLabel = Frames.CreateLabel(advice ?? Phrase.FromText(""), Theme.LeadFontSize, weight: FontWeight.SemiBold);
        var panel = Layout.Column().CrossAlign(0).Pad(20, 6).With(Frames.CreatePanel(22)).WithChildren(
            Layout.Text(statusLabel),
            Layout.Row().Gap(12).Height(26).WithChildren(
                UiElements.BuildProgressBar(ownBar, Theme.Friend, 14).Width(width),
                new Node("Warning") { warningIcon }.Size(26, 26),
                Layout.BuildNumber(out var percentLabel, Theme.LeadFontSize).Width(66),
                UiElements.BuildProgressBar(enemyBar, Theme.Enemy, 14).Width(width)));
        panel.IsOn = false;
        var controller = new BaseProgressbar
        {
            MyProgress = new(ownBar),
            EnemyProgress = new(enemyBar),
            Percents = percentLabel,
            WarrningImage = warningIcon,
            StatusLabel = advice == null ? statusLabel : null,
        };
        return new Node(name, size: new(0, 0)) { controller, panel.Pin(0.5f, 1) }.Pin(0.5f, 1, 0, ObjectiveStatesBottom);
    }

    /// <summary>
    /// Adds a marker for each team's flag or base, and shows the state of both below the score. The player's own team is on the left.
    /// </summary>
    private static void AddObjectiveMarkers(Node screen, Node minimap, bool hasFlags)
    {
        var ownMarker = BuildObjectiveMarker(screen, minimap, isEnemy: false, hasFlags, otherMarker: null);
        var enemyMarker = BuildObjectiveMarker(screen, minimap, isEnemy: true, hasFlags, otherMarker: ownMarker);
        screen.Add(Layout.Row(ownMarker.Panel, enemyMarker.Panel).Gap(8).With(ownMarker, enemyMarker).Pin(0.5f, 1, 0, ScoreBottom)
            .Named("Aims"));
    }

    private static ObjectiveMarker BuildObjectiveMarker(Node screen, Node minimap, bool isEnemy, bool hasFlag, ObjectiveMarker? otherMarker)
    {
        var color = isEnemy ? Theme.Enemy : Theme.Friend;
        var icon = hasFlag ? IconSet.Flag : IconSet.Tower;

        var progressRing = new Arc { Width = 5, Color = Theme.PrimaryColor };
        var countdownLabel = Frames.CreateNumberLabel("", Theme.LeadFontSize);
        var distanceLabel = Frames.CreateNumberLabel("", Theme.SmallFontSize);
        distanceLabel.HasOutline = true;
        var arrowhead = new Node("Tip", size: new(20, 14)) { new Icon { Shape = _arrowhead, Color = color } }.Pin(0.5f, 1);
        var arrow = new Node("Arrow", size: new(74, 74)) { arrowhead };
        var marker = new Node("Mark", size: new(46, 46))
        {
            new RoundedPanel
            {
                Radius = 23,
                Color = _labelBackground.Fade(0.72f),
                BorderColor = color,
                BorderBottomColor = color,
                BorderWidth = 2,
            },
            new Node("Sign") { new Icon { Shape = icon, Color = color } }.Fill(11).AssignTo(out var statusIcon),
            new Node("Countdown") { countdownLabel }.Fill(),
            new Node("Ring") { progressRing }.Fill(-4),
            arrow,
            new Node("Metres", position: new(0, -37, 0), size: new(90, 22)) { distanceLabel },
        };
        screen.Find("Marks")!.Add(marker);

        var minimapIcon = new Node("Aim", size: new(17, 17)) { new Icon { Shape = hasFlag ? _flagMapIcon : _baseMapIcon, Color = color } };
        minimap.Find("Land")!.Add(minimapIcon);

        var alarmBackground = new RoundedPanel { Radius = 15, Color = (isEnemy ? Theme.PrimaryColor : Theme.DangerColor).Fade(0.55f) };
        var panel = Layout.Row().Gap(8).Pad(13, 0).WithPillShape(30, _labelBackground.Fade(0.8f)).Named(isEnemy ? "Theirs" : "Ours");
        panel.WithChildren(
            Frames.CreateStretchedNode("Alarm", alarmBackground, isOn: false).AssignTo(out var alarm),
            UiElements.BuildIcon(icon, 18, color),
            // the text may be as red as the alarm behind it, so it needs an outline
            Layout.Text(out var stateLabel, Theme.SmallFontSize, weight: FontWeight.SemiBold, hasOutline: true));
        return new()
        {
            IsEnemy = isEnemy,
            Other = otherMarker,
            EdgeDistances = SystemUtils.IsMobilePlatform ? new(210, 250, 232) : new(122, 206, 232),
            Marker = marker,
            Arrow = arrow,
            DistanceLabel = distanceLabel,
            Ring = new(progressRing),
            StatusIcon = statusIcon,
            CountdownLabel = countdownLabel,
            Panel = panel,
            State = stateLabel,
            AlarmLight = alarm,
            Dot = minimapIcon,
        };
    }

    // Icons for the minimap. Like the icons of vehicles, they have dark outlines, because colour-blind players can't tell red from sand.
    private static readonly VectorIcon _flagMapIcon = WithDarkOutline(IconSet.Flag), _baseMapIcon = WithDarkOutline(IconSet.Tower);

    private static VectorIcon WithDarkOutline(VectorIcon icon) =>
        new([.. icon.Parts.Select(static part => part with { Width = part.Width + 4, Brightness = -0.85f }), .. icon.Parts]);

    /// <summary>An arrowhead that points away from the centre of the marker.</summary>
    private static readonly VectorIcon _arrowhead = new(new IconPart([new(12, 2), new(22, 22), new(2, 22)], Width: 0));
}
