using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>A list of friends, blocked players or search results, with buttons for the selected player.</summary>
internal static class PlayerList
{
    private const int MinSearchLength = 3;

    private enum PlayerGroup { Friends, Blocked, Found }

    /// <param name="when">The visibility rules of the tab that contains the list.</param>
    /// <param name="isForClan">Whether the list is for finding new members of a clan. Otherwise, it is for finding a partner for a
    /// platoon.</param>
    /// <param name="more">Additional buttons below the list.</param>
    public static Node Build(VisibilityRules when, bool isForClan = false, params ReadOnlySpan<Node> more)
    {
        var shown = PlayerGroup.Friends;
        IReadOnlyList<string> found = [];
        var search = new TextEntry { MaxLength = TextRules.LongestNick };
        var people = SocialParts.PlayerList(() => Shown().Select(Row)
            .OrderBy(static user => user.Order), out var list);
        SingleChoice choice = null!;
        var groups = Choices.Choice(0, place => Show((PlayerGroup)place), Words.Friends, Words.Blocked);
        choice = groups.Get<SingleChoice>()!;
        var advice = !GameServer.IsShared ? Words.NobodyElse : isForClan ? Words.FindMembers : Words.NoFriends;
        var top = Kit.Column().Gap(14).And(
            Entries.Writing(search, Words.FindPlayer, IconSet.Search, Search),
            when.If(() => shown != PlayerGroup.Found, groups),
            when.If(() => shown == PlayerGroup.Found,
                Buttons.Secondary(Words.Friends, () => Show(PlayerGroup.Friends), IconSet.Left)),
            when.If(() => IsEmpty(PlayerGroup.Friends), Kit.Lines(advice, color: Theme.Soft)),
            when.If(() => IsEmpty(PlayerGroup.Blocked), Kit.Lines(Words.NobodyBlocked, color: Theme.Soft)));

        return SocialParts.List(top, people,
        [
            when.If(() => CanInvite() && !isForClan, Buttons.Main(Words.InviteToPlatoon, InviteToPlatoon, IconSet.Friends)),
            when.If(() => CanJoinClan() && isForClan, Buttons.Main(Words.InviteToClan, InviteToClan, IconSet.Clan)),
            when.If(() => CanJoinClan() && !isForClan, Buttons.Secondary(Words.InviteToClan, InviteToClan, IconSet.Clan)),
            when.If(() => list.HasSelection, SocialParts.SecondaryButtons(
                when.If(() => !IsBlocked() && PublicChatTab.CanChatPrivately(),
                    ForChosen(Words.Chat, PublicChatTab.StartPrivateChat)),
                when.If(() => !IsBlocked() && !IsFriend(), ForChosen(Words.AddFriend, UserRelations.AddFriend)),
                when.If(() => !IsBlocked() && IsFriend(), ForChosen(Words.RemoveFriend, UserRelations.RemoveFromFriend)),
                when.If(() => !IsBlocked(), ForChosen(Words.Block, UserRelations.AddToBlacklist)),
                when.If(IsBlocked, ForChosen(Words.Unblock, UserRelations.RemoveFromBlacklist)))),
            .. more,
        ]);

        IEnumerable<string> Shown() => shown switch
        {
            PlayerGroup.Friends => UserRelations.Friends,
            PlayerGroup.Blocked => UserRelations.Blocked,
            _ => found,
        };

        UserInfo Row(string nick) => UserInfo.Of(nick) with { IsBlocked = shown == PlayerGroup.Blocked };
        bool IsEmpty(PlayerGroup group) => shown == group && !Shown().Any();
        bool IsFriend() => UserRelations.Friends.Contains(list.SelectedUser);
        bool IsBlocked() => !UserRelations.CheckBlacklist(list.SelectedUser);
        bool CanInvite() => list.HasSelection && !IsBlocked();
        bool CanJoinClan() =>
            CanInvite() && ClanManager.MyUser is { CanISendClanInvitation: true } && !ClanManager.HasMember(list.SelectedUser);

        Node ForChosen(Phrase words, Action<string> done) => Buttons.Secondary(words, () => done(list.SelectedUser));
        void InviteToPlatoon() => PublicChatTab.Invite(list.SelectedUser);
        void InviteToClan() => ClanManager.SendClanInvitation(list.SelectedUser);

        void Show(PlayerGroup group)
        {
            shown = group;
            if (group != PlayerGroup.Found) choice.Show((int)group);
            list.Choose("");
        }

        void Search()
        {
            var name = search.Text.Trim();
            if (name.Length < MinSearchLength) RequestController.Refuse(Words.NameTooShort);
            else BackEndManager.Instance?.FindUser(name, ShowFound);
        }

        void ShowFound(IReadOnlyList<string> nicks)
        {
            found = [.. nicks.Except([UserSettings.Instance.PlayerName])];
            if (found.Count == 0) RequestController.Refuse(Words.NobodyFound);
            else Show(PlayerGroup.Found);
        }
    }
}
