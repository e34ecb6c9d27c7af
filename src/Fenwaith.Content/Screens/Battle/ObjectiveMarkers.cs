namespace Fenwaith.Content;

/// <summary>The states of the flags or bases below the score, and their markers on the screen and on the minimap.</summary>
internal static class ObjectiveMarkers
{
    /// <summary>From the top of the screen down to the bottom of the row with their states.</summary>
    public const float StatesBottom = 122;

    /// <param name="markerLayer">The node for the markers on the screen.</param>
    public static Node Build(Node markerLayer, HudMiniMap minimap, bool hasFlags)
    {
        var ownStatus = CreateStatus(minimap, isEnemy: false, hasFlags, otherMarker: null);
        var enemyStatus = CreateStatus(minimap, isEnemy: true, hasFlags, otherMarker: ownStatus.Marker);
        markerLayer.WithChildren(ownStatus.Marker.Node, enemyStatus.Marker.Node);
        minimap.MapImage.WithChildren(ownStatus.MinimapDot, enemyStatus.MinimapDot);
        return Layout.Row(ownStatus.Panel, enemyStatus.Panel).Gap(8).With(ownStatus, enemyStatus).Pin(PinPoint.Top, insetY: ScoreRow.Bottom)
            .Named("Aims");
    }

    private static ObjectiveStatus CreateStatus(HudMiniMap minimap, bool isEnemy, bool hasFlag, ObjectiveMarker? otherMarker)
    {
        var color = isEnemy ? Theme.Enemy : Theme.Friend;
        var icon = hasFlag ? IconSet.Flag : IconSet.Tower;
        var alarmBackground = new RoundedPanel { Radius = 15, Color = (isEnemy ? Theme.PrimaryColor : Theme.DangerColor).Fade(0.55f) };
        var status = new ObjectiveStatus
        {
            IsEnemy = isEnemy,
            Marker = ObjectiveMarkerView.Create(color, icon, otherMarker),
            Minimap = minimap,
            MinimapDot = new("Aim", size: new(17, 17)) { new Icon { Shape = hasFlag ? _flagMapIcon : _baseMapIcon, Color = color } },
            // the text may be as red as the alarm behind it, so it needs an outline
            Text = Labels.CreateLabel("", Theme.SmallFontSize, weight: FontWeight.SemiBold, hasOutline: true),
            Panel = Layout.Row().Gap(8).Pad(13, 0).WithPillShape(height: 30, BattleScreen.LabelBackground.Fade(0.8f))
                .Named(isEnemy ? "Theirs" : "Ours"),
            AlarmLight = Layout.CreateStretchedNode("Alarm", alarmBackground, isOn: false),
        };
        status.Panel.WithChildren(status.AlarmLight, Icons.BuildIcon(icon, 18, color), Layout.Text(status.Text));
        return status;
    }

    // Icons for the minimap. Like the icons of vehicles, they have dark outlines, because colour-blind players can't tell red from sand.
    private static readonly VectorIcon _flagMapIcon = WithDarkOutline(IconSet.Flag), _baseMapIcon = WithDarkOutline(IconSet.Tower);

    private static VectorIcon WithDarkOutline(VectorIcon icon) =>
        new([.. icon.Parts.Select(static part => part with { Width = part.Width + 4, Brightness = -0.85f }), .. icon.Parts]);
}
