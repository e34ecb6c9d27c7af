namespace Fenwaith.Content;

/// <summary>Flags and bases: their markers, their states, and the progress bars for capturing bases.</summary>
internal static class ObjectiveMarkers
{
    /// <summary>Distance from the top of the screen to the bottom of the row that shows the states of the flags or bases.</summary>
    public const float StatesBottom = 122;

    public static BaseProgressBars CreateBaseProgressBars() => new()
    {
        Large = CreateBaseProgressBar("MainBase", width: 230, UiText.StayToTakeBase),
        Small = CreateBaseProgressBar("OtherBase", width: 120),
    };

    /// <summary>
    /// Two progress bars that show how much is left of both teams' bases. They are visible while a base is being captured.
    /// </summary>
    /// <param name="advice">Advice for a player who is capturing a base. If it is null, the text says whose base is under attack.</param>
    private static BaseProgressbar CreateBaseProgressBar(string name, float width, Phrase? advice = null)
    {
        var (ownBar, enemyBar) = (new RoundedPanel(), new RoundedPanel());
        var statusLabel = Labels.CreateLabel(advice ?? Phrase.FromText(""), Theme.LeadFontSize, weight: FontWeight.SemiBold);
        var percentLabel = Labels.CreateNumberLabel("", Theme.LeadFontSize);
        var warningIcon = new Icon { Shape = IconSet.Tower, Color = Theme.TextColor };
        var panel = Layout.Column().CrossAlign(Alignment.Centre).Pad(20, 6).With(Frames.CreatePanel(22)).Pin(0.5f, 1).WithChildren(
            Layout.Text(statusLabel),
            Layout.Row().Gap(12).Height(26).WithChildren(
                ProgressBars.BuildProgressBar(ownBar, Theme.Friend, 14).Width(width),
                new Node("Warning") { warningIcon }.Size(26, 26),
                Layout.Text(percentLabel).Width(66),
                ProgressBars.BuildProgressBar(enemyBar, Theme.Enemy, 14).Width(width)));
        panel.IsOn = false;
        return new BaseProgressbar
        {
            MyProgress = new(ownBar),
            EnemyProgress = new(enemyBar),
            Percents = percentLabel,
            WarrningImage = warningIcon,
            StatusLabel = advice == null ? statusLabel : null,
        }.PlaceOn(new Node(name, size: new(0, 0)) { panel }.Pin(0.5f, 1, 0, StatesBottom));
    }

    /// <summary>
    /// The row below the score with the states of both teams' flags or bases. The player's own team is on the left. Also adds markers on the
    /// screen and on the minimap.
    /// </summary>
    /// <param name="markerLayer">The node for the markers on the screen.</param>
    /// <param name="minimapImage">The node for the markers on the minimap.</param>
    public static Node Build(Node markerLayer, Node minimapImage, bool hasFlags)
    {
        var ownStatus = CreateStatus(isEnemy: false, hasFlags, otherMarker: null);
        var enemyStatus = CreateStatus(isEnemy: true, hasFlags, otherMarker: ownStatus.Marker);
        markerLayer.WithChildren(ownStatus.Marker.Node, enemyStatus.Marker.Node);
        minimapImage.WithChildren(ownStatus.MinimapDot, enemyStatus.MinimapDot);
        return Layout.Row(ownStatus.Panel, enemyStatus.Panel).Gap(8).With(ownStatus, enemyStatus).Pin(0.5f, 1, 0, ScoreRow.Bottom)
            .Named("Aims");
    }

    private static ObjectiveStatus CreateStatus(bool isEnemy, bool hasFlag, ObjectiveMarker? otherMarker)
    {
        var color = isEnemy ? Theme.Enemy : Theme.Friend;
        var icon = hasFlag ? IconSet.Flag : IconSet.Tower;
        var alarmBackground = new RoundedPanel { Radius = 15, Color = (isEnemy ? Theme.PrimaryColor : Theme.DangerColor).Fade(0.55f) };
        var status = new ObjectiveStatus
        {
            IsEnemy = isEnemy,
            Marker = CreateMarker(color, icon, otherMarker),
            MinimapDot = new("Aim", size: new(17, 17)) { new Icon { Shape = hasFlag ? _flagMapIcon : _baseMapIcon, Color = color } },
            // the text may be as red as the alarm behind it, so it needs an outline
            Text = Labels.CreateLabel("", Theme.SmallFontSize, weight: FontWeight.SemiBold, hasOutline: true),
            Panel = Layout.Row().Gap(8).Pad(13, 0).WithPillShape(30, BattleScreen.LabelBackground.Fade(0.8f))
                .Named(isEnemy ? "Theirs" : "Ours"),
            AlarmLight = Layout.CreateStretchedNode("Alarm", alarmBackground, isOn: false),
        };
        status.Panel.WithChildren(status.AlarmLight, Icons.BuildIcon(icon, 18, color), Layout.Text(status.Text));
        return status;
    }

    private static ObjectiveMarker CreateMarker(Color color, VectorIcon icon, ObjectiveMarker? otherMarker)
    {
        var progressRing = new Arc { Width = 5, Color = Theme.PrimaryColor };
        var marker = new ObjectiveMarker(edgeDistances: SystemUtils.IsMobilePlatform ? new(210, 250, 232) : new(122, 206, 232))
        {
            Node = new Node("Mark", size: new(46, 46)).With(CreateMarkerBackground(color)),
            Arrow = BuildMarkerArrow(color),
            DistanceLabel = Labels.CreateNumberLabel("", Theme.SmallFontSize),
            Ring = new(progressRing),
            StatusIcon = new Node("Sign") { new Icon { Shape = icon, Color = color } }.Fill(11),
            CountdownLabel = Labels.CreateNumberLabel("", Theme.LeadFontSize),
            Other = otherMarker,
        };
        marker.DistanceLabel.HasOutline = true;
        marker.Node.WithChildren(
            marker.StatusIcon,
            new Node("Countdown") { marker.CountdownLabel }.Fill(),
            new Node("Ring") { progressRing }.Fill(-4),
            marker.Arrow,
            new Node("Metres", position: new(0, -37, 0), size: new(90, 22)) { marker.DistanceLabel });
        return marker;
    }

    private static RoundedPanel CreateMarkerBackground(Color color) => new()
    {
        Radius = 23,
        Color = BattleScreen.LabelBackground.Fade(0.72f),
        BorderColor = color,
        BorderBottomColor = color,
        BorderWidth = 2,
    };

    private static Node BuildMarkerArrow(Color color)
    {
        var tip = new Node("Tip", size: new(20, 14)) { new Icon { Shape = _arrowhead, Color = color } }.Pin(0.5f, 1);
        return new("Arrow", size: new(74, 74)) { tip };
    }

    // Icons for the minimap. Like the icons of vehicles, they have dark outlines, because colour-blind players can't tell red from sand.
    private static readonly VectorIcon _flagMapIcon = WithDarkOutline(IconSet.Flag), _baseMapIcon = WithDarkOutline(IconSet.Tower);

    private static VectorIcon WithDarkOutline(VectorIcon icon) =>
        new([.. icon.Parts.Select(static part => part with { Width = part.Width + 4, Brightness = -0.85f }), .. icon.Parts]);

    /// <summary>An arrowhead that points away from the centre of the marker.</summary>
    private static readonly VectorIcon _arrowhead = new(new IconPart([new(12, 2), new(22, 22), new(2, 22)], Width: 0));
}
