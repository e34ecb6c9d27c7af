using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>A list of friends, blocked players or search results, with buttons for the selected player.</summary>
internal static class PlayerList
{
    private const int MinSearchLength = 3;

    private enum PlayerGroup { Friends, BlockedPlayers, SearchResults }

    /// <param name="rules">The visibility rules of the tab that contains the list.</param>
    /// <param name="isForClan">Whether the list is for finding new members of a clan. Otherwise, it is for finding a partner for a
    /// platoon.</param>
    /// <param name="extraButtons">Additional buttons below the list.</param>
    public static Node Build(VisibilityRules rules, bool isForClan = false, params ReadOnlySpan<Node> extraButtons)
    {
        var shownGroup = PlayerGroup.Friends;
        IReadOnlyList<string> searchResults = [];
        var searchEntry = new TextEntry { MaxLength = TextRules.MaxNickLength };
        var list = SocialElements.CreatePlayerList(() => GetShownPlayers().Select(CreateRow).OrderBy(static user => user.Order));
        var groupControl = InputControls.BuildSegmentedControl(0, index => ShowGroup((PlayerGroup)index), UiText.Friends, UiText.Blocked);
        var advice = !GameServer.IsShared ? UiText.NoOtherPlayers : isForClan ? UiText.FindMembers : UiText.NoFriendsYet;
        var header = Layout.Column().Gap(14).WithChildren(
            TextFields.BuildFieldWithButton(searchEntry, UiText.FindPlayer, IconSet.Search, SearchPlayers),
            rules.ShowIf(() => shownGroup != PlayerGroup.SearchResults, groupControl),
            rules.ShowIf(() => shownGroup == PlayerGroup.SearchResults,
                Buttons.BuildSecondaryButton(UiText.Friends, ShowFriends, IconSet.Left)),
            rules.ShowIf(() => IsEmpty(PlayerGroup.Friends), Layout.BuildWrappedText(advice, color: Theme.MutedText)),
            rules.ShowIf(() => IsEmpty(PlayerGroup.BlockedPlayers),
                Layout.BuildWrappedText(UiText.NoBlockedPlayers, color: Theme.MutedText)));

        return SocialElements.BuildList(header, list.Node,
        [
            rules.ShowIf(() => CanInvite() && !isForClan,
                Buttons.BuildPrimaryButton(UiText.InviteToPlatoon, InviteToPlatoon, IconSet.Friends)),
            rules.ShowIf(() => CanJoinClan() && isForClan, Buttons.BuildPrimaryButton(UiText.InviteToClan, InviteToClan, IconSet.Clan)),
            rules.ShowIf(() => CanJoinClan() && !isForClan, Buttons.BuildSecondaryButton(UiText.InviteToClan, InviteToClan, IconSet.Clan)),
            rules.ShowIf(() => list.HasSelection, SocialElements.BuildSecondaryButtons(
                rules.ShowIf(() => !IsBlocked() && PublicChatTab.CanChatPrivately(),
                    BuildButton(UiText.Chat, PublicChatTab.StartPrivateChat)),
                rules.ShowIf(() => !IsBlocked() && !IsFriend(), BuildButton(UiText.AddFriend, UserRelations.AddFriend)),
                rules.ShowIf(() => !IsBlocked() && IsFriend(), BuildButton(UiText.RemoveFriend, UserRelations.RemoveFromFriend)),
                rules.ShowIf(() => !IsBlocked(), BuildButton(UiText.Block, UserRelations.AddToBlacklist)),
                rules.ShowIf(IsBlocked, BuildButton(UiText.Unblock, UserRelations.RemoveFromBlacklist)))),
            .. extraButtons,
        ]);

        IEnumerable<string> GetShownPlayers() => shownGroup switch
        {
            PlayerGroup.Friends => UserRelations.Friends,
            PlayerGroup.BlockedPlayers => UserRelations.BlockedPlayers,
            _ => searchResults,
        };

        UserInfo CreateRow(string nick) => UserInfo.Create(nick) with { IsBlocked = shownGroup == PlayerGroup.BlockedPlayers };
        bool IsEmpty(PlayerGroup group) => shownGroup == group && !GetShownPlayers().Any();
        bool IsFriend() => UserRelations.Friends.Contains(list.SelectedUser);
        bool IsBlocked() => !UserRelations.CheckBlacklist(list.SelectedUser);
        bool CanInvite() => list.HasSelection && !IsBlocked();
        bool CanJoinClan() =>
            CanInvite() && ClanManager.MyUser is { CanISendClanInvitation: true } && !ClanManager.HasMember(list.SelectedUser);

        Node BuildButton(Phrase text, Action<string> action) => Buttons.BuildSecondaryButton(text, () => action(list.SelectedUser));
        void InviteToPlatoon() => PublicChatTab.InviteToPlatoon(list.SelectedUser);
        void InviteToClan() => ClanManager.SendClanInvitation(list.SelectedUser);

        void ShowGroup(PlayerGroup group)
        {
            shownGroup = group;
            list.SelectPlayer("");
        }

        void ShowFriends()
        {
            groupControl.Get<SingleChoice>()!.Show((int)PlayerGroup.Friends);
            ShowGroup(PlayerGroup.Friends);
        }

        void SearchPlayers()
        {
            var name = searchEntry.Text.Trim();
            if (name.Length < MinSearchLength) ChatNotices.ShowRefusal(UiText.NameTooShort);
            else BackEndManager.Instance?.FindUser(name, ShowSearchResults);
        }

        void ShowSearchResults(IReadOnlyList<string> names)
        {
            searchResults = [.. names.Except([UserSettings.Instance.PlayerName])];
            if (searchResults.Count == 0) ChatNotices.ShowRefusal(UiText.PlayerNotFound);
            else ShowGroup(PlayerGroup.SearchResults);
        }
    }
}
