using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>What everybody says, and beside it friends, blocked players and those whom the player looks for.</summary>
internal static class PublicChatTab
{
    private const int ShortestSearch = 3;

    private enum People { Friends, Blocked, Found }

    public static Node Build()
    {
        var (when, search, shown, found) = (new ShownWhile(), new TextEntry { MaxLength = TextRules.LongestNick }, People.Friends, (IReadOnlyList<string>)[]);
        var people = SocialParts.People(() => Of(shown).Select(UserInfo.Of).OrderBy(static user => user.Order), out var list);
        OneOf choice = null!;
        var groups = Choices.Choice(0, place => Show((People)place), Words.Friends, Words.Blocked);
        choice = groups.Get<OneOf>()!;
        var top = Kit.Column(
            Entries.Writing(search, Words.FindPlayer, Signs.Search, Search),
            when.If(() => shown != People.Found, groups),
            when.If(() => shown == People.Found, Buttons.Quiet(Words.Friends, () => Show(People.Friends), Signs.Left)),
            when.If(() => shown == People.Friends && !UserRelations.Friends.Any(), Kit.Lines(Words.NoFriends, color: Theme.Soft))).Gap(14);

        return SocialParts.Tab(ActualChatPanel.Public, when, SocialParts.Chat(ActualChatPanel.Public, static () => PublicMessages.Messages, ChatManager.SendAllChatMessage), SocialParts.List(top, people,
            when.If(() => list.HasActual && !IsBlocked(), Buttons.Main(Words.InviteToPlatoon, () => Invite(list.ActualUser), Signs.Friends)),
            when.If(static () => BanManagerController.IsModerator, Buttons.Quiet(Words.Moderation, static () => BanManagerController.Instance?.ShowPanel(), Signs.Shield)),
            when.If(() => list.HasActual && !IsBlocked() && ClanManager.MyUser is { CanISendClanInvitation: true }, Buttons.Quiet(Words.InviteToClan, () => ClanManager.SendClanInvitation(list.ActualUser), Signs.Clan)),
            when.If(() => list.HasActual, SocialParts.Quiet(
                when.If(() => !IsBlocked() && !ChatPanelController.IsClosed(ActualChatPanel.Private), Buttons.Quiet(Words.Chat, () => Talk(list.ActualUser))),
                when.If(() => !IsBlocked() && !IsFriend(), Buttons.Quiet(Words.AddFriend, () => UserRelations.AddFriend(list.ActualUser))),
                when.If(() => !IsBlocked() && IsFriend(), Buttons.Quiet(Words.RemoveFriend, () => UserRelations.RemoveFromFriend(list.ActualUser))),
                when.If(() => !IsBlocked(), Buttons.Quiet(Words.Block, () => UserRelations.AddToBlacklist(list.ActualUser))),
                when.If(IsBlocked, Buttons.Quiet(Words.Unblock, () => UserRelations.RemoveFromBlacklist(list.ActualUser)))))));

        IEnumerable<string> Of(People people) => people switch { People.Friends => UserRelations.Friends, People.Blocked => UserRelations.Blocked, _ => found };
        bool IsFriend() => UserRelations.Friends.Contains(list.ActualUser);
        bool IsBlocked() => !UserRelations.CheckBlacklist(list.ActualUser);

        void Show(People people)
        {
            shown = people;
            if (people != People.Found) choice.Show((int)people);
            list.Choose("");
        }

        void Search()
        {
            if (search.Text.Trim().Length < ShortestSearch) RequestController.Refuse(Words.NameTooShort);
            else BackEndManager.Instance?.FindUser(search.Text.Trim(), nicks =>
            {
                found = [.. nicks.Except([UserSettings.Instance.PlayerName])];
                if (found.Count == 0) RequestController.Refuse(Words.NobodyFound);
                else Show(People.Found);
            });
        }
    }

    internal static void Invite(string nick)
    {
        PlatoonController.Invite(nick);
        ChatPanelController.Instatce?.Open(ActualChatPanel.Platoon);
    }

    internal static void Talk(string nick)
    {
        RequestController.SendPrivateRequest(nick);
        PrivateChatTab.Choose(nick);
        ChatPanelController.Instatce?.Open(ActualChatPanel.Private);
    }
}
