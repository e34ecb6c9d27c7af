using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>Friends, blocked players and those whom the player looks for, with all that can be done about the chosen one.</summary>
internal static class PeopleList
{
    private const int ShortestSearch = 3;

    private enum People { Friends, Blocked, Found }

    /// <param name="when">Of the tab that it stands in.</param>
    /// <param name="more">What else can be done there.</param>
    public static Node Build(ShownWhile when, params ReadOnlySpan<Node> more)
    {
        var (search, shown, found) = (new TextEntry { MaxLength = TextRules.LongestNick }, People.Friends, (IReadOnlyList<string>)[]);
        var people = SocialParts.People(() => Of(shown).Select(UserInfo.Of).OrderBy(static user => user.Order), out var list);
        OneOf choice = null!;
        var groups = Choices.Choice(0, place => Show((People)place), Words.Friends, Words.Blocked);
        choice = groups.Get<OneOf>()!;
        var top = Kit.Column(
            Entries.Writing(search, Words.FindPlayer, Signs.Search, Search),
            when.If(() => shown != People.Found, groups),
            when.If(() => shown == People.Found, Buttons.Quiet(Words.Friends, () => Show(People.Friends), Signs.Left)),
            when.If(() => shown == People.Friends && !UserRelations.Friends.Any(), Kit.Lines(Words.NoFriends, color: Theme.Soft)),
            when.If(() => shown == People.Blocked && !UserRelations.Blocked.Any(), Kit.Lines(Words.NobodyBlocked, color: Theme.Soft))).Gap(14);

        return SocialParts.List(top, people,
        [
            when.If(() => list.HasActual && !IsBlocked(), Buttons.Main(Words.InviteToPlatoon, () => PublicChatTab.Invite(list.ActualUser), Signs.Friends)),
            when.If(() => list.HasActual && !IsBlocked() && ClanManager.MyUser is { CanISendClanInvitation: true }, Buttons.Quiet(Words.InviteToClan, () => ClanManager.SendClanInvitation(list.ActualUser), Signs.Clan)),
            when.If(() => list.HasActual, SocialParts.Quiet(
                when.If(() => !IsBlocked() && !ChatPanelController.IsClosed(ActualChatPanel.Private), Buttons.Quiet(Words.Chat, () => PublicChatTab.Talk(list.ActualUser))),
                when.If(() => !IsBlocked() && !IsFriend(), Buttons.Quiet(Words.AddFriend, () => UserRelations.AddFriend(list.ActualUser))),
                when.If(() => !IsBlocked() && IsFriend(), Buttons.Quiet(Words.RemoveFriend, () => UserRelations.RemoveFromFriend(list.ActualUser))),
                when.If(() => !IsBlocked(), Buttons.Quiet(Words.Block, () => UserRelations.AddToBlacklist(list.ActualUser))),
                when.If(IsBlocked, Buttons.Quiet(Words.Unblock, () => UserRelations.RemoveFromBlacklist(list.ActualUser))))),
            .. more,
        ]);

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
}
