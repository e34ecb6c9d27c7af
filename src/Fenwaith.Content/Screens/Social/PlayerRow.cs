namespace Fenwaith.Content;

/// <summary>
/// A row of a player list, for example of friends or clan members. It shows the player's online state, name, a note,
/// icons for rank and team, and a cross that ends or declines something, such as a private chat.
/// </summary>
internal sealed class PlayerRow : Component
{
    private const float StateDotSize = 13, RemoveButtonSize = 38, IconSize = 21;

    private readonly RoundedPanel _background = RowBackground.Create();
    private readonly RoundedPanel _stateDot = new() { Radius = StateDotSize / 2, BorderWidth = 2 };
    private readonly Label _nameLabel = Labels.CreateLabel("", alignment: Alignment.Start, weight: FontWeight.SemiBold).WithEllipsis();
    private readonly Label _noteLabel = Labels.CreateLabel("", Theme.SmallFontSize);
    private readonly Icon _rankIcon = new();
    private readonly Node _teamIcon = Icons.BuildIcon(IconSet.Flag, IconSize, Theme.SuccessColor);
    private Node? _removeButton;
    private bool _isWaiting; // whether something waits for an answer, such as an invitation
    private int _index; // in the list

    /// <param name="onRemoved">Called with the player's name when the cross is pressed. Without it, the row has no cross.</param>
    public static Node Build(Action<string>? onRemoved = null)
    {
        var row = new PlayerRow();
        var node = Layout.Row().Gap(10).Pad(15, 0).With(row._background, row).Named("Person").WithChildren(
            new Node("State") { row._stateDot }.Size(StateDotSize, StateDotSize),
            Layout.Text(row._nameLabel).Grow(),
            Layout.Text(row._noteLabel),
            new Node("Rank") { row._rankIcon }.Size(IconSize, IconSize),
            row._teamIcon);
        node.MakeClickable(() => GetList().OnClick(row._index), Frames.CreateHoverBackground(RowBackground.Radius));
        if (onRemoved == null) return node;
        var background = new RoundedPanel { Radius = 8, Color = Color.White.Fade(0.08f) };
        row._removeButton = Layout.CentreInSquare(RemoveButtonSize, Icons.BuildIcon(IconSet.Close, 20, Theme.MutedText)).Named("Deny");
        row._removeButton.MakeClickable(() => onRemoved(GetList()[row._index].UserName), background).BlockEarlyClicks();
        return node.WithChildren(row._removeButton);

        UserList GetList() => node.GetAbove<UserList>()!;
    }

    public void Show(UserList list, int index)
    {
        var user = list[index];
        var isSelected = list.SelectedUser == user.UserName;
        var isFaint = user.ActualState == StaticIdentifiers.OFFLINE && !isSelected && !user.IsBlocked;
        _index = index;
        _isWaiting = user.IsWaiting;
        ShowName(user.UserName, isFaint);
        _noteLabel.Text = user.Remark ?? "";
        _noteLabel.Color = user.IsWaiting ? Theme.PrimaryColor : Theme.MutedText;
        ShowState(isSelected ? Theme.TextColor : GetStateColor(user), isFaint);
        ShowRank(user.Role);
        _teamIcon.IsOn = user.IsInTeam;
        _background.ShowSelected(isSelected);
        _removeButton?.IsOn = user.HasEndButton;
    }

    private void ShowName(string nick, bool isFaint)
    {
        var textColor = isFaint ? Theme.FaintText : Theme.TextColor;
        _nameLabel.Text = PlayerName.EscapeMarkup(nick);
        _nameLabel.Color = nick == UserSettings.Instance.PlayerName ? Theme.PrimaryColor : textColor;
    }

    /// <summary>Shows the dot for the online state. It is only an outline for players who are offline.</summary>
    private void ShowState(Color color, bool isFaint)
    {
        _stateDot.Color = isFaint ? Color.Clear : color;
        _stateDot.BorderColor = _stateDot.BorderBottomColor = color;
    }

    private void ShowRank(int role)
    {
        (_rankIcon.Shape, _rankIcon.Color) = role switch
        {
            ClanRoles.General => (IconSet.Crown, Theme.Gold),
            ClanRoles.Commander => (IconSet.Star, Theme.Gold),
            _ => (IconSet.Recruiter, Theme.MutedText),
        };
        _rankIcon.Node.IsOn = role is ClanRoles.General or ClanRoles.Commander or ClanRoles.Recruiter;
    }

    private static Color GetStateColor(UserInfo user) => user switch
    {
        { IsBlocked: true } => Theme.DangerColor,
        { IsWaiting: true } => Theme.PrimaryColor,
        { ActualState: StaticIdentifiers.ONLINE } => Theme.SuccessColor,
        { ActualState: StaticIdentifiers.BUSY } => Theme.Gold,
        _ => Theme.FaintText,
    };

    /// <summary>Makes the dot for the online state blink while something waits for an answer.</summary>
    public override void OnFrame()
    {
        if (_isWaiting) _stateDot.Color = Theme.PrimaryColor.Fade(Clock.Now % 1 < 0.5 ? 1 : 0.25f);
    }
}
