using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>A list of friends, blocked players or search results, with buttons for the selected player.</summary>
internal static class PeopleList
{
    private const int ShortestSearch = 3;

    private enum People { Friends, Blocked, Found }

    /// <param name="when">Belongs to the tab that contains the list.</param>
    /// <param name="isForClan">Whether the list is for finding clan members, not a partner for a platoon.</param>
    /// <param name="more">Further buttons below the list.</param>
    public static Node Build(ShownWhile when, bool isForClan = false, params ReadOnlySpan<Node> more)
    {
        var shown = People.Friends;
        IReadOnlyList<string> found = [];
        var search = new TextEntry { MaxLength = TextRules.LongestNick };
        var people = SocialParts.People(() => Shown().Select(Row).OrderBy(static user => user.Order), out var list);
        OneOf choice = null!;
        var groups = Choices.Choice(0, place => Show((People)place), Words.Friends, Words.Blocked);
        choice = groups.Get<OneOf>()!;
        var advice = !GameServer.IsShared ? Words.NobodyElse : isForClan ? Words.FindMembers : Words.NoFriends;
        var top = Kit.Column().Gap(14).And(
            Entries.Writing(search, Words.FindPlayer, Signs.Search, Search),
            when.If(() => shown != People.Found, groups),
            when.If(() => shown == People.Found, Buttons.Quiet(Words.Friends, () => Show(People.Friends), Signs.Left)),
            when.If(() => IsEmpty(People.Friends), Kit.Lines(advice, color: Theme.Soft)),
            when.If(() => IsEmpty(People.Blocked), Kit.Lines(Words.NobodyBlocked, color: Theme.Soft)));

        return SocialParts.List(top, people,
        [
            when.If(() => CanInvite() && !isForClan, Buttons.Main(Words.InviteToPlatoon, InviteToPlatoon, Signs.Friends)),
            when.If(() => CanJoinClan() && isForClan, Buttons.Main(Words.InviteToClan, InviteToClan, Signs.Clan)),
            when.If(() => CanJoinClan() && !isForClan, Buttons.Quiet(Words.InviteToClan, InviteToClan, Signs.Clan)),
            when.If(() => list.HasActual, SocialParts.Quiet(
                when.If(() => !IsBlocked() && PublicChatTab.CanTalk(), ForChosen(Words.Chat, PublicChatTab.Talk)),
                when.If(() => !IsBlocked() && !IsFriend(), ForChosen(Words.AddFriend, UserRelations.AddFriend)),
                when.If(() => !IsBlocked() && IsFriend(), ForChosen(Words.RemoveFriend, UserRelations.RemoveFromFriend)),
                when.If(() => !IsBlocked(), ForChosen(Words.Block, UserRelations.AddToBlacklist)),
                when.If(IsBlocked, ForChosen(Words.Unblock, UserRelations.RemoveFromBlacklist)))),
            .. more,
        ]);

        IEnumerable<string> Shown() => shown switch
        {
            People.Friends => UserRelations.Friends,
            People.Blocked => UserRelations.Blocked,
            _ => found,
        };

        UserInfo Row(string nick) => UserInfo.Of(nick) with { IsBlocked = shown == People.Blocked };
        bool IsEmpty(People group) => shown == group && !Shown().Any();
        bool IsFriend() => UserRelations.Friends.Contains(list.ActualUser);
        bool IsBlocked() => !UserRelations.CheckBlacklist(list.ActualUser);
        bool CanInvite() => list.HasActual && !IsBlocked();
        bool CanJoinClan() => CanInvite() && ClanManager.MyUser is { CanISendClanInvitation: true } && !ClanManager.Has(list.ActualUser);

        Node ForChosen(Phrase words, Action<string> done) => Buttons.Quiet(words, () => done(list.ActualUser));
        void InviteToPlatoon() => PublicChatTab.Invite(list.ActualUser);
        void InviteToClan() => ClanManager.SendClanInvitation(list.ActualUser);

        void Show(People people)
        {
            shown = people;
            if (people != People.Found) choice.Show((int)people);
            list.Choose("");
        }

        void Search()
        {
            var name = search.Text.Trim();
            if (name.Length < ShortestSearch) RequestController.Refuse(Words.NameTooShort);
            else BackEndManager.Instance?.FindUser(name, ShowFound);
        }

        void ShowFound(IReadOnlyList<string> nicks)
        {
            found = [.. nicks.Except([UserSettings.Instance.PlayerName])];
            if (found.Count == 0) RequestController.Refuse(Words.NobodyFound);
            else Show(People.Found);
        }
    }
}
