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
        int chatCount, bool isAccepted, bool isTabClicked, bool isOpen)
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        for (var i = 0; i < chatCount; i++)
        {
            var chat = Social.Instance.PrivateChats.AddRequest($"Mira{i}", isOwnRequest: false);
            if (isAccepted) chat.Accept();
        }
        Social.Instance.Notices.In(Private).AddUnread();

        var chatPanel = ChatPanelController.Instance!;
        chatPanel.Open(isTabClicked ? Public : Private);
        game.Advance(1);
        if (isTabClicked) chatPanel.Tabs[Private].Button.Get<Button>()!.Clicked!();
        game.Advance(1);
        Assert.Equal(isOpen, chatPanel.Tabs[Private].Content.Find("Entry")!.IsLive);
        Assert.Equal(isOpen, Social.Instance.PrivateChats.All.Any(static chat => chat.HasBegun));
        string[] expectedNotices = isOpen && !isAccepted ? [UiText.ChatOpened.Format("Mira0")] : [];
        Assert.Equal(expectedNotices, Social.Instance.Notices.In(Private).Messages.Select(static notice => notice.Content));
    }
}
