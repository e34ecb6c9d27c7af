namespace Fenwaith.Content;

/// <summary>The tags of the two clans in a war. The tag of the player's own clan has the colour of the player's team.</summary>
internal sealed class ClanTags
{
    private readonly Label _challengerLabel, _invitedLabel;

    public ClanTags(int fontSize)
    {
        _challengerLabel = Labels.CreateLabel("", fontSize, weight: FontWeight.SemiBold);
        _invitedLabel = Labels.CreateLabel("", fontSize, weight: FontWeight.SemiBold);
        Node = Layout.Row().Gap(7).Align(Alignment.Centre).Named("Sides").WithChildren(
            Layout.Text(_challengerLabel),
            Layout.BuildValue("\u2013", fontSize, Theme.MutedText),
            Layout.Text(_invitedLabel));
    }

    public Node Node { get; }

    public void Show(ClanWar war)
    {
        _challengerLabel.Text = $"[{war.ChallangerTag}]";
        _challengerLabel.Color = war.IsChallenger ? Theme.Friend : Theme.Enemy;
        _invitedLabel.Text = $"[{war.InvitedTag}]";
        _invitedLabel.Color = war.IsChallenger ? Theme.Enemy : Theme.Friend;
    }
}
