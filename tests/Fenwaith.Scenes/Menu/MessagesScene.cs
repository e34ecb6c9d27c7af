using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the tabs of the messages page, in all states that are possible without a server and other players.</summary>
public class MessagesScene : MenuPageScene
{
    public override IEnumerator<Wait> Play()
    {
        var settings = UserSettings.Instance;
        settings.PlayerName = "Alexey_K";
        settings.IsSelectVoiceLanguage = true;
        settings.FriendListForChat = string.Concat(_friends.Select(static nick => nick + UserRelations.separate));
        Social.Instance.PlayerActivity.BusyFriends.UnionWith(["Wren", "tank_driver_77"]);
        var messageRecords =
            _inboxMessages.Select(static (message, index) => FormatMessage(message.Sender, message.Code, message.Text, index));
        Social.Instance.Inbox.Receive(string.Concat(messageRecords));
        foreach (var (nick, text) in _chatLines) Social.Instance.PublicChat.Add(new(nick, text));
        MenuManager.Instance!.ShowMenu();
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("1-button");

        ChatPanelController.Instance!.Open(ActualChatPanel.Public);
        yield return Wait.ForSeconds(0.6);
        yield return TakeScreenshot("2-public");
        FindComponents<UserList>().First().SelectPlayer("Wren");
        RequestController.PasteSystemMessage(UiText.FriendAdded.Format("Wren"));
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("3-chosen");
        Social.Instance.Contacts.Block("Ludovic");
        var groupChoice = FindComponents<SingleChoice>().Last(static choice => choice.Node.IsLive);
        groupChoice.Changed!(1);
        groupChoice.Show(1);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("3-blocked");
        groupChoice.Changed(0);
        ChatPanelController.Instance.Open(ActualChatPanel.Private);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("3-no-talks");

        StartPrivateChats();
        yield return Wait.ForSeconds(0.4);
        FindComponents<UserList>().First(static list => list.Node.IsLive).SelectPlayer("Mira");
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("4-private");

        ChatPanelController.Instance.Open(ActualChatPanel.Platoon);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("5-no-platoon");
        Social.Instance.PlatoonActions.Invitations.Invite("Wren"); // the player named Wren is in a battle at the moment
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("5-away");
        Social.Instance.PlatoonActions.Invitations.Receive("Mira", AppConstant.VersionCommCenter);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("6-invited");
        Social.Instance.PlatoonActions.Invitations.Accept();
        Social.Instance.Platoon.SetTeammateReady(isReady: true);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("7-platoon");

        Social.Instance.PlatoonActions.Reunion.AwaitTeammate();
        Social.Instance.PlatoonActions.Invitations.Invite("Wren");
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("7-waits");

        ChatPanelController.Instance.Open(ActualChatPanel.Notification);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("8-inbox");
        FindComponents<NotificationList>().First().OnClick(0);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("9-note");
        Social.Instance.Platoon.EndSilently();
        Social.Instance.PlatoonActions.Invitations.Receive("Mira", AppConstant.VersionCommCenter);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("9-invitation");

        BanManagerController.Instance!.Open();
        yield return Wait.ForSeconds(0.8);
        BanManagerController.Instance.OnClick(3);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("10-moderation");
        BanManagerController.Instance.BanFromChats();
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("10-really");
        ReallyBanWindow.CancelBan();
        WindowManager.ShowWindowSystemMessage()!.SetLabelBanSuccesfull("Old_Bear", isBanned: true);
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("10-banned");
        WindowManager.ShowWindowSystemMessage()!.Hide();

        foreach (var chat in (string[])["publicchatbut", "privatechatbut"]) Preferences.Set(chat, 0);
        Social.Instance.Notices.In(ActualChatPanel.Platoon).ShowRefusal(UiText.ChatBannedNow);
        ChatPanelController.Instance.Open(ActualChatPanel.Public);
        yield return Wait.ForSeconds(0.8);
        yield return TakeScreenshot("11-closed-chats");
    }

    /// <summary>Returns an inbox message in the format that the server sends. The first two messages are marked as read.</summary>
    private static string FormatMessage(string sender, string code, string text, int index)
    {
        var isRead = index < 2 ? "1" : "0";
        return string.Join("*#%#*", sender, $"2026-12-23 19:{10 + index}:00", code, text, index + 1, isRead, "0*%&%*");
    }

    private static void StartPrivateChats()
    {
        var chat = Social.Instance.PrivateChats.AddRequest("Old_Bear", isOwnRequest: false);
        chat.HasNewMessage = true;
        chat = Social.Instance.PrivateChats.AddRequest("Mira", isOwnRequest: true);
        chat.Accept();
        chat.AddMessage(new("Mira", "good evening! one more battle?"));
        chat.AddMessage(new("Alexey_K", "in five minutes"));
    }

    private static readonly string[] _friends =
        ["Mira", "Kestrel_77", "Wren", "tank_driver_77", "Ольга", "Old_Bear", "Ludovic", "Zephyr", "Александр"];

    private static readonly (string Sender, string Code, string Text)[] _inboxMessages =
    [
        ("Wren", "2", "good evening"),
        ("Fenwaith", "1", "Tonight the servers rest from 3 to 4 o'clock."),
        ("Ольга", "3", "User Ольга invited you to private chat"),
        ("Old_Bear", "8", "Player Old_Bear left the Brigade."),
        ("Mira", "4", "User Mira invited you to platoon chat"),
    ];

    private static readonly (string Nick, string Text)[] _chatLines =
    [
        ("Ludovic", "brb"),
        ("Mira", "a lot :)"),
        ("Ольга", "кто-нибудь знает, сколько стоит улучшение двигателя на десятом уровне? у меня всё время не хватает монет."),
        ("Wren", "evening"),
        ("Kestrel_77", "good evening everyone"),
        ("Old_Bear", "since this morning"),
        ("Mira", "is the volcano map back?"),
        ("Zephyr", "hello olga, we miss you in the clan"),
        ("Ольга", "всем привет!"),
        ("tank_driver_77", "the 30 mm, always"),
        ("Ludovic", "which cannon for the gecko?"),
        ("Old_Bear", "the seth is slow, but give it the big rockets and nobody comes near you on arctic. "
            + "take armour first, then the engine, sensors last."),
        ("Александр", "кто в бой? ищу напарника во взвод, уровень 6 или 7"),
        ("Mira", "gg"),
        ("Kestrel_77", "two wins in a row, one more and i am off to bed"),
    ];
}

public sealed class MessagesInRussianScene : MessagesScene
{
    protected override string Language => StaticIdentifiers.RU_TRANS;
}
