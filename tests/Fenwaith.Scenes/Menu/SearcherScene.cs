using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows a panel with the player's friends, clan members and blocked players, and a second panel with the players who were invited to a
/// chat.
/// </summary>
public sealed class SearcherScene : VisualScene
{
    private SearcherController _all = null!;

    public override Node Build()
    {
        var settings = UserSettings.Instance;
        settings.FriendListForChat = Net.Records.JoinRecords(["Mira", "Wren", "Kestrel_77"]);
        settings.BlackListForChat = Net.Records.JoinRecords(["Gold_for_you"]);
        settings.ClanListListForChat = Net.Records.JoinRecords(["Ludovic", "Zephyr"]);
        var invited = Panel(ListType.PrivateList, isRight: true, invited: null, out var talks);
        var all = Panel(ListType.FriendList, isRight: false, talks, out _all);
        return new("Stage") { new Node("Screen") { new ScreenLayer(), Frames.Background(), all, invited } };
    }

    private static Node Panel(ListType first, bool isRight, SearcherController? invited, out SearcherController searcher)
    {
        SearcherController panel = null!;
        var entry = new TextEntry();
        var back = Frames.Text("");
        var people = SocialParts.PlayerList(() => panel.Nicks.Select(UserInfo.Of), out var list);
        var backButton = Buttons.Secondary(Words.Friends, () => panel.BackList(), IconSet.Left, label: back);
        var buttons = new Dictionary<ListType, Node>
        {
            [ListType.Finder] = Row(
                (Words.AddFriend, () => panel.AddToFriendList()),
                (Words.Block, () => panel.AddToBlackList())),
            [ListType.FriendList] = Row(
                (Words.Chat, () => panel.SendPrivateRequest()),
                (Words.RemoveFriend, () => panel.RemoveFromList())),
            [ListType.BlackList] = Row((Words.Unblock, () => panel.RemoveFromList())),
            [ListType.ClanList] = Row(
                (Words.Chat, () => panel.SendPrivateRequest()),
                (Words.RemoveFriend, () => panel.RemoveFromList())),
        };
        searcher = panel = new()
        {
            DefaultList = first,
            Browser = entry,
            BackButton = backButton,
            BackButtonText = back,
            Buttons = buttons,
            UserList = list,
            PrivateSearcherController = invited,
        };
        var column = Kit.Column().Gap(14).Pad(24).With(Frames.Panel(), panel).And(
            Entries.Writing(entry, Words.FindPlayer, IconSet.Search, panel.Search),
            backButton,
            people).And([.. buttons.Values]);
        return column.PinSide(isRight, 480, margin: 200, above: Dialogs.BelowHeader);

        static Node Row(params (Phrase Words, Action Clicked)[] actions) =>
            Kit.Row([.. actions.Select(static action => Buttons.Secondary(action.Words, action.Clicked).Grow())]).Gap(8);
    }

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.Seconds(0.5);
        _all.CheckList(ListType.BlackList);
        _all.CheckList(ListType.ClanList);
        yield return Wait.Seconds(0.5);
        yield return Photograph("1-clan");
        _all.BackList();
        _all.CheckList(ListType.FriendList);
        yield return Wait.Seconds(0.5);
        _all.UserList.Choose("Wren");
        _all.SendPrivateRequest();
        yield return Wait.Seconds(0.5);
        yield return Photograph("2-invited");
    }
}
