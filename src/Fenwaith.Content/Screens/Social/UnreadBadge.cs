namespace Fenwaith.Content;

/// <summary>Shows the number of new messages, up to "9+", and lets the announcer mention them.</summary>
public sealed class UnreadBadge : Component
{
    public static Node BuildMessagesButton()
    {
        var button = Layout.Row(Icons.BuildIcon(IconSet.Chat, 24, Theme.MutedText), Layout.Text(UiText.Messages)).Named("Messages");
        button.Gap(16).Pad(18, 0).Height(55).MakeClickable(static () => SocialPage.Instance?.OpenUnreadTab());
        return AddTo(button);
    }

    /// <summary>Adds a badge to the corner of a button.</summary>
    /// <param name="isGameResult">Whether the button is on the results page, where nothing else fetches messages.</param>
    public static Node AddTo(Node button, bool isGameResult = false)
    {
        var countLabel = Labels.CreateLabel("", 17, weight: FontWeight.SemiBold);
        var badge = Badges.BuildBadge(countLabel, Theme.DangerColor);
        var ring = InvitationRing.Create(badge, static () => Social.Instance.ChatTabs.UnreadCount);
        return button.WithChildren(badge)
            .With(ring, new UnreadBadge { Badge = badge, InvitationRing = ring, CountLabel = countLabel, IsGameResult = isGameResult });
    }

    public required Node Badge { get; init; }
    public required InvitationRing InvitationRing { get; init; }
    public required Label CountLabel { get; init; }
    public bool IsGameResult { get; init; }

    private int _unreadTabCount;

    public override void OnStarted()
    {
        _unreadTabCount = Social.Instance.ChatTabs.UnreadTabCount;
        if (IsGameResult && !BotHostSettings.Current.IsActive) Social.Instance.Inbox.Load();
    }

    public override void OnFrame()
    {
        var messageCount = InvitationRing.MessageCount;
        Badge.IsOn = messageCount > 0;
        CountLabel.Text = messageCount > 9 ? "9+" : messageCount.ToString(CultureInfo.InvariantCulture);
        var tabCount = Social.Instance.ChatTabs.UnreadTabCount;
        // New messages are announced once for each tab until the player opens it, not for every message.
        if (tabCount > _unreadTabCount && CanAnnounceMessages()) AudioController.Instance?.Play(Announcement.SystemMessage);
        _unreadTabCount = tabCount;
    }

    /// <summary>Whether the announcer may mention new messages: after the welcome, except on their page.</summary>
    private static bool CanAnnounceMessages() =>
        SocialPage.Instance is { IsOpen: false } && MenuManager.Instance is { Welcome.IsPending: false };
}
