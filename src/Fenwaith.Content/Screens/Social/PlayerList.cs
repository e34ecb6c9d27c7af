using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>A list of friends, blocked players or search results, with buttons for the selected player.</summary>
internal static class PlayerList
{
    private const int MinSearchLength = 3;

    private enum PlayerGroup { Friends, Blocked, Found }

    /// <param name="rules">The visibility rules of the tab that contains the list.</param>
    /// <param name="isForClan">Whether the list is for finding new members of a clan. Otherwise, it is for finding a partner for a
    /// platoon.</param>
    /// <param name="extraButtons">Additional buttons below the list.</param>
    public static Node Build(VisibilityRules rules, bool isForClan = false, params ReadOnlySpan<Node> extraButtons)
    {
        var shownGroup = PlayerGroup.Friends;
        IReadOnlyList<string> searchResults = [];
        var searchEntry = new TextEntry { MaxLength = TextRules.MaxNickLength };
        var playerList = SocialElements.PlayerList(() => GetShownPlayers().Select(CreateRow)
            .OrderBy(static user => user.Order), out var list);
        SingleChoice groupSelection = null!;
        var groupControl = InputControls.SegmentedControl(0, index => Show((PlayerGroup)index), UiText.Friends, UiText.Blocked);
        groupSelection = groupControl.Get<SingleChoice>()!;
        var advice = !GameServer.IsShared ? UiText.NoOtherPlayers : isForClan ? UiText.FindMembers : UiText.NoFriendsYet;
        var header = Layout.Column().Gap(14).WithChildren(
            TextFields.FieldWithButton(searchEntry, UiText.FindPlayer, IconSet.Search, Search),
            rules.ShowIf(() => shownGroup != PlayerGroup.Found, groupControl),
            rules.ShowIf(() => shownGroup == PlayerGroup.Found,
                Buttons.Secondary(UiText.Friends, () => Show(PlayerGroup.Friends), IconSet.Left)),
            rules.ShowIf(() => IsEmpty(PlayerGroup.Friends), Layout.WrappedText(advice, color: Theme.MutedText)),
            rules.ShowIf(() => IsEmpty(PlayerGroup.Blocked),
                Layout.WrappedText(UiText.NoBlockedPlayers, color: Theme.MutedText)));

        return SocialElements.List(header, playerList,
        [
            rules.ShowIf(() => CanInvite() && !isForClan,
                Buttons.Primary(UiText.InviteToPlatoon, InviteToPlatoon, IconSet.Friends)),
            rules.ShowIf(() => CanJoinClan() && isForClan, Buttons.Primary(UiText.InviteToClan, InviteToClan, IconSet.Clan)),
            rules.ShowIf(() => CanJoinClan() && !isForClan, Buttons.Secondary(UiText.InviteToClan, InviteToClan, IconSet.Clan)),
            rules.ShowIf(() => list.HasSelection, SocialElements.SecondaryButtons(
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
            PlayerGroup.Blocked => UserRelations.Blocked,
            _ => searchResults,
        };

        UserInfo CreateRow(string nick) => UserInfo.Create(nick) with { IsBlocked = shownGroup == PlayerGroup.Blocked };
        bool IsEmpty(PlayerGroup group) => shownGroup == group && !GetShownPlayers().Any();
        bool IsFriend() => UserRelations.Friends.Contains(list.SelectedUser);
        bool IsBlocked() => !UserRelations.CheckBlacklist(list.SelectedUser);
        bool CanInvite() => list.HasSelection && !IsBlocked();
        bool CanJoinClan() =>
            CanInvite() && ClanManager.MyUser is { CanISendClanInvitation: true } && !ClanManager.HasMember(list.SelectedUser);

        Node BuildButton(Phrase text, Action<string> action) => Buttons.Secondary(text, () => action(list.SelectedUser));
        void InviteToPlatoon() => PublicChatTab.InviteToPlatoon(list.SelectedUser);
        void InviteToClan() => ClanManager.SendClanInvitation(list.SelectedUser);

        void Show(PlayerGroup group)
        {
            shownGroup = group;
            if (group != PlayerGroup.Found) groupSelection.Show((int)group);
            list.SelectPlayer("");
        }

        void Search()
        {
            var name = searchEntry.Text.Trim();
            if (name.Length < MinSearchLength) RequestController.ShowRefusal(UiText.NameTooShort);
            else BackEndManager.Instance?.FindUser(name, ShowFound);
        }

        void ShowFound(IReadOnlyList<string> names)
        {
            searchResults = [.. names.Except([UserSettings.Instance.PlayerName])];
            if (searchResults.Count == 0) RequestController.ShowRefusal(UiText.PlayerNotFound);
            else Show(PlayerGroup.Found);
        }
    }
}
