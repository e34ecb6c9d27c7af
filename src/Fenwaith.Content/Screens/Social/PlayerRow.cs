using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>A row with a player: the online state, name, a note, icons for rank and team, and a cross to remove the row.</summary>
internal sealed class PlayerRow : Component
{
    private const float MarkSize = 13, RemoveSize = 38, SignSize = 21;

    private readonly RoundBox _background = new() { Radius = 9 };
    private readonly RoundBox _mark = new() { Radius = MarkSize / 2, LineWidth = 2 };
    private readonly Label _name = Frames.Text("", side: -1, weight: FontWeight.SemiBold).WithEllipsis();
    private readonly Label _note = Frames.Text("", Theme.Small);
    private readonly Icon _rank = new();
    private readonly Node _team = Parts.Icon(IconSet.Flag, SignSize, Theme.Good);
    private Node? _removeButton;
    private bool _isWaiting;
    private int _number;

    /// <param name="denied">Called with the player's name when the cross is pressed.</param>
    public static Node Build(Func<UserList> list, Action<string>? denied = null)
    {
        var row = new PlayerRow();
        var node = Kit.Row().Gap(10).Pad(15, 0).With(row._background, row).Named("Person").And(
            new Node("State") { row._mark }.Size(MarkSize, MarkSize),
            Kit.Text(row._name).Grow(),
            Kit.Text(row._note),
            new Node("Rank") { row._rank }.Size(SignSize, SignSize),
            row._team);
        node.Clickable(() => list().OnClick(row._number), Frames.HoverBackground(9));
        if (denied == null) return node;
        var ground = new RoundBox { Radius = 8, Color = Color.White.Fade(0.08f) };
        row._removeButton = Kit.Middle(RemoveSize, Parts.Icon(IconSet.Close, 20, Theme.Soft)).Named("Deny");
        row._removeButton.Clickable(() => denied(list()[row._number].UserName), ground).EnabledOnceSeen();
        return node.And(row._removeButton);
    }

    public void Show(UserList list, int number)
    {
        var user = list[number];
        var isChosen = list.SelectedUser == user.UserName;
        var isFaint = user.ActualState == StaticIdentifiers.OFFLINE && !isChosen && !user.IsBlocked;
        var isMe = user.UserName == UserSettings.Instance.PlayerName;
        var ink = isFaint ? Theme.Faint : Theme.Text;
        _number = number;
        _isWaiting = user.IsWaiting;
        _name.Text = PlayerName.EscapeMarkup(user.UserName);
        _name.Color = isMe ? Theme.Action : ink;
        _note.Text = user.Note ?? "";
        _note.Color = user.IsWaiting ? Theme.Action : Theme.Soft;
        ShowRank(user.Role);
        _team.IsOn = user.IsInTeam;
        var state = isChosen ? Theme.Text : ColorOf(user);
        _mark.Color = isFaint ? Color.Clear : state;
        _mark.BorderColor = _mark.LineBottom = state;
        _background.ShowSelected(isChosen);
        _removeButton?.IsOn = user.CanBeDenied;
    }

    private void ShowRank(int role)
    {
        (_rank.Shape, _rank.Color) = role switch
        {
            ClanRoles.General => (IconSet.Crown, Theme.Gold),
            ClanRoles.Commander => (IconSet.Star, Theme.Gold),
            _ => (IconSet.Recruiter, Theme.Soft),
        };
        _rank.Node.IsOn = role is ClanRoles.General or ClanRoles.Commander or ClanRoles.Recruiter;
    }

    private static Color ColorOf(UserInfo user) => user switch
    {
        { IsBlocked: true } => Theme.Bad,
        { IsWaiting: true } => Theme.Action,
        { ActualState: StaticIdentifiers.ONLINE } => Theme.Good,
        { ActualState: StaticIdentifiers.BUSY } => Theme.Gold,
        _ => Theme.Faint,
    };

    /// <summary>Makes the dot for the online state blink while an invitation or a new message is waiting for an answer.</summary>
    public override void Frame()
    {
        if (_isWaiting) _mark.Color = Theme.Action.Fade(Clock.Now % 1 < 0.5 ? 1 : 0.25f);
    }
}
