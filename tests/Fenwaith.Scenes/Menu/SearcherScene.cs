using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows a panel with the player's friends, clan members and blocked players, and a second panel with the players who were invited to a
/// chat.
/// </summary>
public sealed class SearcherScene : VisualScene
{
    private SearcherController _contactSearcher = null!;

    public override Node Build()
    {
        var settings = UserSettings.Instance;
        settings.FriendListForChat = Net.Records.JoinRecords(["Mira", "Wren", "Kestrel_77"]);
        settings.BlackListForChat = Net.Records.JoinRecords(["Gold_for_you"]);
        settings.ClanListListForChat = Net.Records.JoinRecords(["Ludovic", "Zephyr"]);
        var invitedPanel = BuildPanel(ListType.PrivateList, isRight: true, invitedSearcher: null, out var invitedSearcher);
        var contactPanel = BuildPanel(ListType.FriendList, isRight: false, invitedSearcher, out _contactSearcher);
        return new("Stage") { new Node("Screen") { new ScreenLayer(), Backdrops.BuildBackground(), contactPanel, invitedPanel } };
    }

    private static Node BuildPanel(ListType defaultList, bool isRight, SearcherController? invitedSearcher, out SearcherController searcher)
    {
        SearcherController panel = null!;
        var searchEntry = new TextEntry();
        var backLabel = Labels.CreateLabel("");
        var list = SocialElements.CreatePlayerList(() => panel.Nicks.Select(UserInfo.Create));
        var backButton = Buttons.BuildSecondaryButton(UiText.Friends, () => panel.BackList(), IconSet.Left, label: backLabel);
        var buttons = new Dictionary<ListType, Node>
        {
            [ListType.Finder] = CreateButtonRow(
                (UiText.AddFriend, () => panel.AddToFriendList()),
                (UiText.Block, () => panel.AddToBlackList())),
            [ListType.FriendList] = CreateButtonRow(
                (UiText.Chat, () => panel.SendPrivateRequest()),
                (UiText.RemoveFriend, () => panel.RemoveFromList())),
            [ListType.BlackList] = CreateButtonRow((UiText.Unblock, () => panel.RemoveFromList())),
            [ListType.ClanList] = CreateButtonRow(
                (UiText.Chat, () => panel.SendPrivateRequest()),
                (UiText.RemoveFriend, () => panel.RemoveFromList())),
        };
        searcher = panel = new()
        {
            DefaultList = defaultList,
            SearchEntry = searchEntry,
            BackButton = backButton,
            BackButtonText = backLabel,
            Buttons = buttons,
            UserList = list,
            PrivateChatPanel = invitedSearcher,
        };
        var column = Layout.Column().Gap(14).Pad(24).With(Frames.CreatePanel(), panel).WithChildren(
            TextFields.BuildFieldWithButton(searchEntry, UiText.FindPlayer, IconSet.Search, panel.Search),
            backButton,
            list.Node).WithChildren([.. buttons.Values]);
        return column.PinToSide(isRight, 480, margin: 200, topMargin: Pages.ContentTop);

        static Node CreateButtonRow(params (Phrase Text, Action OnClick)[] actions) =>
            Layout.Row([.. actions.Select(static action => Buttons.BuildSecondaryButton(action.Text, action.OnClick).Grow())]).Gap(8);
    }

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.ForSeconds(0.5);
        _contactSearcher.CheckList(ListType.BlackList);
        _contactSearcher.CheckList(ListType.ClanList);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("1-clan");
        _contactSearcher.BackList();
        _contactSearcher.CheckList(ListType.FriendList);
        yield return Wait.ForSeconds(0.5);
        _contactSearcher.UserList.SelectPlayer("Wren");
        _contactSearcher.SendPrivateRequest();
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("2-invited");
    }
}
