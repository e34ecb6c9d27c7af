namespace Fenwaith.Content;

/// <summary>The full text of the notification that is selected in the inbox, with its buttons.</summary>
internal sealed class NotificationView(NotificationList list, ClanAnswers clanAnswers, Platoon platoon, PlayerActions actions)
{
    private readonly Label _senderLabel = Labels.CreateLabel("", alignment: Alignment.Start, weight: FontWeight.SemiBold).WithEllipsis();
    private readonly Label _timeLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.FaintText, Alignment.Start);
    private readonly Label _textLabel = Labels.CreateLabel("", alignment: Alignment.Start).WithWrapping();

    /// <summary>The server's reply after the player has answered an invitation or a request.</summary>
    public Label ReplyLabel { get; } = Labels.CreateLabel("", color: Theme.Gold, alignment: Alignment.Start).WithWrapping();
    public bool HasReply => ReplyLabel.Text != "";

    private string? Code => list.ActualMessage?.MessageCode;
    private string? Sender => list.ActualMessage?.FromNick;

    private bool IsPrivateChat => Code is NoteCodes.Private or NoteCodes.PrivateInvitation && PrivateChats.IsAvailable;
    private bool IsPlatoonInvitation => Code == NoteCodes.PlatoonInvitation;
    private bool IsInvitationOpen => platoon.State.Stage == PlatoonStage.Invited && platoon.TeammateNick == Sender;
    private bool IsClanRequest => Code is NoteCodes.ClanInvitation or NoteCodes.ClanRequest;

    public Node Build(VisibilityRules rules) => Layout.Column().Gap(14).Grow().WithChildren(
        Layout.Column(Layout.Text(_senderLabel), Layout.Text(_timeLabel)).Gap(4),
        Frames.BuildDivider(),
        ScrollViews.BuildScrollView(Layout.Column(Layout.Text(_textLabel))),
        rules.ShowIf(() => IsPrivateChat, Buttons.BuildPrimaryButton(UiText.OpenChat, OpenPrivateChat, IconSet.Chat)),
        rules.ShowIf(() => IsPlatoonInvitation && IsInvitationOpen,
            Buttons.BuildPrimaryButton(UiText.Join, InviteToPlatoon, IconSet.Friends)), // also accepts the open invitation
        rules.ShowIf(() => IsPlatoonInvitation && !IsInvitationOpen,
            Buttons.BuildPrimaryButton(UiText.InviteToPlatoon, InviteToPlatoon, IconSet.Friends)),
        rules.ShowIf(() => IsClanRequest,
            Buttons.BuildPrimaryButton(UiText.Accept, () => Answer(isAccepted: true), IconSet.Check).BlockEarlyClicks()),
        rules.ShowIf(() => IsClanRequest,
            Buttons.BuildSecondaryButton(UiText.Decline, () => Answer(isAccepted: false)).BlockEarlyClicks()),
        rules.ShowIf(() => Code != NoteCodes.FromServer && !IsClanRequest,
            Buttons.BuildSecondaryButton(UiText.Delete, list.Delete).BlockEarlyClicks()));

    public void Show(NotificationMessage note)
    {
        _senderLabel.Text = PlayerName.EscapeMarkup(note.FromNick);
        _timeLabel.Text = note.LocalTime;
        _textLabel.Text = RichText.Escape(note.Text);
        ReplyLabel.Text = "";
    }

    private void OpenPrivateChat() => actions.StartPrivateChat(Sender!);
    private void InviteToPlatoon() => actions.InviteToPlatoon(Sender!);

    private void Answer(bool isAccepted)
    {
        if (list.ActualMessage is { } note) clanAnswers.Answer(note, isAccepted, result => ReplyLabel.Text = result);
    }
}
