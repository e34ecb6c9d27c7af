using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>A player in a list: the mark of his state, his name, what sets him apart, the signs of his rank and his team, and the cross that ends it.</summary>
internal sealed class PersonRow : Component
{
    private const float MarkSize = 13, DenySize = 38, SignSize = 21;

    private readonly Plate _ground = new() { Radius = 9 }, _mark = new() { Radius = MarkSize / 2, LineWidth = 2 };
    private readonly Label _name = Frames.Text("", side: -1, weight: FontWeight.SemiBold), _note = Frames.Text("", Theme.Small);
    private readonly Sign _rank = new();
    private readonly Node _team = Parts.Sign(Signs.Flag, SignSize, Theme.Good);
    private Node? _deny;
    private bool _isWaiting;
    private int _number;

    /// <param name="denied">Ends what the row of that number stands for.</param>
    public static Node Make(Func<UserList> list, Action<string>? denied = null)
    {
        var row = new PersonRow();
        row._name.Fit = TextFit.Cut;
        var node = Kit.Row(new Node("State") { row._mark }.Size(MarkSize, MarkSize), Kit.Text(row._name).Grow(), Kit.Text(row._note), new Node("Rank") { row._rank }.Size(SignSize, SignSize), row._team).Gap(10).Pad(15, 0)
            .With(row._ground, row).Press(() => list().OnClick(row._number), Frames.Bare(9)).Named("Person");
        if (denied == null) return node;
        row._deny = Kit.Middle(DenySize, Parts.Sign(Signs.Close, 20, Theme.Soft))
            .Press(() => denied(list()[row._number].UserName), new Plate { Radius = 8, Color = Color.White.Fade(0.08f) }).WhenSeen().Named("Deny");
        return node.And(row._deny);
    }

    public void Show(UserList list, int number)
    {
        var user = list[number];
        var (isChosen, isAway) = (list.ActualUser == user.UserName, user.ActualState == StaticIdentifiers.OFFLINE);
        (_number, _isWaiting) = (number, user.IsWaiting);
        var color = user.UserName == UserSettings.Instance.PlayerName ? Theme.Action : isAway && !isChosen ? Theme.Faint : Theme.Text;
        (_name.Text, _name.Color) = (PlayerName.Shown(user.UserName), color);
        (_note.Text, _note.Color) = (user.Note ?? "", user.IsWaiting ? Theme.Action : Theme.Soft);
        (_rank.Sketch, _rank.Color) = user.Role switch { ClanRoles.General => (Signs.Crown, Theme.Gold), ClanRoles.Commander => (Signs.Star, Theme.Gold), _ => (Signs.Recruiter, Theme.Soft) };
        (_rank.Node.IsOn, _team.IsOn) = (user.Role is ClanRoles.General or ClanRoles.Commander or ClanRoles.Recruiter, user.IsInTeam);
        var state = isChosen ? Theme.Text : user.IsWaiting ? Theme.Action : user.ActualState switch { StaticIdentifiers.ONLINE => Theme.Good, StaticIdentifiers.BUSY => Theme.Gold, _ => Theme.Faint };
        (_mark.Color, _mark.Line, _mark.LineBottom) = (isAway && !isChosen ? Color.Clear : state, state, state);
        _ground.ShowChosen(isChosen);
        _deny?.IsOn = user.CanBeDenied;
    }

    /// <summary>The mark blinks while somebody waits; the word beside it stays.</summary>
    public override void Frame()
    {
        if (_isWaiting) _mark.Color = Theme.Action.Fade(Clock.Now % 1 < 0.5 ? 1 : 0.25f);
    }
}
