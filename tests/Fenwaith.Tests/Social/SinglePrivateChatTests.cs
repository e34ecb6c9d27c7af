using Fenwaith.Game;
using static Fenwaith.Game.ActualChatPanel;

namespace Fenwaith.Tests;

public sealed class SinglePrivateChatTests
{
    [Theory]
    [InlineData(1, true, false, true)]
    [InlineData(1, false, true, true)]
    [InlineData(1, false, false, false)] // the player hasn't accepted the chat yet
    [InlineData(2, false, true, false)]
    public void Single_private_chat_opens_if_it_was_accepted_or_its_tab_was_clicked(
        int talks, bool isAccepted, bool isTapped, bool isOpen)
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        for (var i = 0; i < talks; i++) PrivateUserCollection.Open($"Mira{i}", isSender: false).Accepted = isAccepted;
        NotificationController.AddUnread(Private);

        var panel = ChatPanelController.Instatce!;
        panel.Open(isTapped ? Public : Private);
        game.Advance(1);
        if (isTapped) panel.Tabs[Private].Get<Button>()!.Clicked!();
        game.Advance(1);
        Assert.Equal(isOpen, panel.Panes[Private].Find("Entry")!.IsLive);
        Assert.Equal(isOpen, PrivateUserCollection.UserMessages.Any(static talk => talk.Accepted));
        string[] told = isOpen && !isAccepted ? [Words.ChatOpened.With("Mira0")] : [];
        Assert.Equal(told, RequestController.NoticesOf(Private).Select(static line => line.Content));
    }
}
