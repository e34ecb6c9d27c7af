using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The player's clan: its chat on the left, its members on the right. Without one: look for a clan, or found one.</summary>
internal static class ClanTab
{
    private static readonly ImmutableArray<int> _ranks = [ClanRoles.Soldier, ClanRoles.Recruiter, ClanRoles.Commander];

    /// <param name="declareWar">Leads to the opponents.</param>
    public static Node Build(Action declareWar)
    {
        var when = new ShownWhile();
        return SocialParts.Tab(ActualChatPanel.Clan, when,
            Kit.Column(when.If(HasClan, Talk()), when.If(static () => !HasClan(), Search(when, out var form))),
            Kit.Column(when.If(HasClan, Members(when, declareWar)), when.If(static () => !HasClan(), form)));
    }

    private static bool HasClan() => ClanManager.HasClan;
    private static bool Leads() => ClanManager.MyUser is { IsGeneral: true };

    private static Node Talk()
    {
        var (name, star) = (Frames.Text("", Theme.Lead, side: -1, weight: FontWeight.SemiBold), Parts.Sign(Signs.Star, 22, Theme.Gold));
        name.Fit = TextFit.Cut;
        var head = Kit.Row(star, Kit.Text(name).Grow(), Buttons.Quiet(Words.ClanRating, static () => BrigadeStatistics.Instatce?.ShowPanel(), Signs.Trophy, height: 42));
        head.Gap(10).With(new ClanHead { Text = name, Star = star });
        return Kit.Column(head, SocialParts.Chat(ActualChatPanel.Clan, static () => ClanManager.Messages, ClanManager.SendClanMessage, Words.WriteToClan)).Gap(14).Grow();
    }

    private static Node Members(ShownWhile when, Action declareWar)
    {
        var people = SocialParts.People(static () => ClanManager.Users.Select(Row).OrderBy(static user => user.RankOrder).ThenBy(static user => user.Order), out var list);
        var ranks = Choices.Choice(0, place => ClanManager.SetRole(list.ActualUser, _ranks[place]), Words.Soldier, Words.Recruiter, Words.Commander);
        return SocialParts.List(SocialParts.Heading(Words.Members, static () => ClanManager.Users.Count.ToString(CultureInfo.InvariantCulture)), people,
            when.If(() => ClanManager.MyUser is { CanISetCommander: true, CanISetRecruit: true, CanISetSoldier: true } && IsOther(), ranks.With(new RankView { Choice = ranks.Get<OneOf>()!, List = list })),
            when.If(IsOther, Buttons.Main(Words.InviteToPlatoon, () => PublicChatTab.Invite(list.ActualUser), Signs.Friends)),
            when.If(IsOther, SocialParts.Quiet(
                when.If(static () => !ChatPanelController.IsClosed(ActualChatPanel.Private), Buttons.Quiet(Words.Chat, () => PublicChatTab.Talk(list.ActualUser))),
                when.If(static () => ClanManager.MyUser is { CanISendExclusionFromClan: true }, Buttons.Quiet(Words.Exclude, () => ClanManager.SendExclusionFromClan(list.ActualUser))),
                when.If(Leads, Buttons.Quiet(Words.HandOver, () => ClanManager.HandOver(list.ActualUser))))),
            when.If(() => !IsOther() && Leads(), Buttons.Main(Words.DeclareWar, declareWar, Signs.Flag)),
            when.If(() => !IsOther() && Leads(), Buttons.Quiet(Words.DisbandClan, ClanManager.DismissClan)),
            when.If(() => !IsOther() && !Leads(), Buttons.Quiet(Words.LeaveClan, ClanManager.SendILeaveFromClan))).Grow();

        bool IsOther() => list.HasActual && list.ActualUser != ClanManager.MyUser?.UserNick;
    }

    internal static UserInfo Row(ClanUser user) => UserInfo.Of(user.UserNick) with
    {
        ActualState = user.UserNick == ClanManager.MyUser?.UserNick ? StaticIdentifiers.ONLINE : UserInfo.Of(user.UserNick).ActualState,
        Role = user.UserFunction,
    };

    /// <param name="form">Founds a clan.</param>
    private static Node Search(ShownWhile when, out Node form)
    {
        var (search, name, tag, found) = (new TextEntry { MaxLength = TextRules.LongestClanName }, new TextEntry { MaxLength = TextRules.LongestClanName }, new TextEntry { MaxLength = TextRules.LongestClanTag }, (IReadOnlyList<ClanItem>)[]);
        var clans = Clans(() => found, out var list);
        var (problem, told) = (Frames.Text("", Theme.Small, Theme.Bad, side: -1).Wrapped(), new ClanInfo { InfoText = Frames.Text("", color: Theme.Gold, side: -1).Wrapped() });
        form = Kit.Column(
            SocialParts.Heading(Words.CreateClan), Entries.Field(name, Words.ClanName), Entries.Field(tag, Words.ClanTag), Kit.Text(problem), Kit.Space(),
            Kit.Row(Kit.Text(Words.Price, color: Theme.Soft), Kit.Space(), Parts.Money(ClanManager.CoinCount, size: Theme.Lead)).High(40),
            when.If(() => !list.HasActual && ClanManager.CanPay, Buttons.Main(Words.CreateClan, Create).WhenSeen()),
            when.If(() => !list.HasActual && !ClanManager.CanPay, Buttons.Main(Words.GetMissing, static () => ShopPanelController.Instance?.Open(ShoppingEnum.Coins))),
            when.If(() => list.HasActual, Buttons.Quiet(Words.CreateClan, Create, height: Buttons.MainHeight).WhenSeen())).Gap(14).Grow();
        return Kit.Column(SocialParts.Heading(Words.FindClan), Entries.Writing(search, Words.ClanName, Signs.Search, Look),
            when.If(() => found.Count > 0, clans), when.If(() => found.Count == 0 && told.InfoText.Text == "", SocialParts.Empty(Signs.Clan, Words.FoundClansHere)),
            when.If(() => told.InfoText.Text != "", Kit.Text(told.InfoText).With(told)),
            when.If(() => list.HasActual, Buttons.Main(Words.AskToJoin, () => ClanManager.JoinToClan(found.First(clan => TitleOf(clan) == list.ActualUser), result => told.ShowInfoText(result, Theme.Body))))).Gap(14).Grow();

        void Look() => BackEndManager.Instance?.FindClan(search.Text.Trim(), clans =>
        {
            found = clans;
            told.ShowInfoText(clans.Count == 0 ? Words.NoSuchClan : "", Theme.Body);
        });

        void Create()
        {
            var refusal = ClanManager.ProblemOf(name.Text.Trim(), tag.Text.Trim());
            problem.Text = refusal ?? "";
            if (refusal == null) ClanManager.CreateClan(name.Text.Trim(), tag.Text.Trim(), reason => problem.Text = reason);
        }
    }

    /// <summary>Clans as rows, with the number of their members.</summary>
    internal static Node Clans(Func<IReadOnlyList<ClanItem>> found, out UserList list) => SocialParts.People(
        () => found().Select(static clan => new UserInfo(TitleOf(clan), StaticIdentifiers.ONLINE, Phrase.Same($"{clan.Users.Count} / {ClanManager.MAXPlayerInClan}"))), out list);

    internal static string TitleOf(ClanItem clan) => $"{clan.Name} [{clan.Tag}]";

    private sealed class ClanHead : Component
    {
        public required Label Text { get; init; }
        public required Node Star { get; init; }

        public override void Frame() => (Text.Text, Star.IsOn) = ($"{ClanManager.ClanNameString} [{ClanManager.ClanShortcutString}]", ClanManager.ClanStarValue);
    }

    /// <summary>Shows the rank of the chosen member.</summary>
    private sealed class RankView : Component
    {
        public required OneOf Choice { get; init; }
        public required UserList List { get; init; }

        public override void Frame()
        {
            var place = _ranks.IndexOf(ClanManager.Users.FirstOrDefault(user => user.UserNick == List.ActualUser)?.UserFunction ?? 0);
            if (place != Choice.Chosen) Choice.Show(place);
        }
    }
}
