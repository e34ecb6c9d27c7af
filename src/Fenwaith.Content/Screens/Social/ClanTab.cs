using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>
/// The tab for the player's clan, with the chat on the left and the members on the right. Players without a clan can search for a clan or
/// found one.
/// </summary>
internal static class ClanTab
{
    private static readonly ImmutableArray<int> _ranks = [ClanRoles.Soldier, ClanRoles.Recruiter, ClanRoles.Commander];

    /// <param name="declareWar">Called to open the list of possible opponents.</param>
    public static Node Build(Action declareWar)
    {
        var when = new VisibilityRules();
        var isInviting = false;
        var members = Members(when, declareWar, invite: () => isInviting = true);
        var others = PlayerList.Build(when, isForClan: true,
            Buttons.Secondary(Words.Members, () => isInviting = false, IconSet.Left)).Grow();
        var told = new ClanInfo { InfoText = Frames.Text("", color: Theme.Gold, side: -1).Wrapped() };
        return SocialParts.Tab(ActualChatPanel.Clan, when,
            Kit.Column(when.If(HasClan, ClanChat()),
                when.If(static () => !HasClan(), BuildSearch(when, told, out var form))).With(told),
            Kit.Column(
                when.If(() => HasClan() && !IsInviting(), members),
                when.If(() => HasClan() && IsInviting(), others),
                when.If(static () => !HasClan(), form)));

        bool IsInviting() => isInviting && CanRecruit();
    }

    private static bool HasClan() => ClanManager.HasClan;
    private static bool CanRecruit() => ClanManager.MyUser is { CanISendClanInvitation: true };

    // ---- players with a clan ----

    private static Node ClanChat()
    {
        var name = Frames.Text("", Theme.Lead, side: -1, weight: FontWeight.SemiBold).WithEllipsis();
        var star = Parts.Icon(IconSet.Star, 22, Theme.Gold);
        var head = Kit.Row().Gap(10).With(new ClanHeader { Text = name, Star = star }).And(
            star,
            Kit.Text(name).Grow(),
            Buttons.Secondary(Words.ClanRating, static () => BrigadeStatistics.Instatce?.ShowPanel(), IconSet.Trophy, height: 42));
        var chat = SocialParts.Chat(
            ActualChatPanel.Clan, static () => ClanManager.Messages, ClanManager.SendClanMessage, Words.WriteToClan);
        return Kit.Column(head, chat).Gap(14).Grow();
    }

    /// <param name="invite">Called to show players who aren't in the clan yet.</param>
    private static Node Members(VisibilityRules when, Action declareWar, Action invite)
    {
        var people = SocialParts.PlayerList(Rows, out var list);
        var ranks = Choices.Choice(0, Promote, Words.Soldier, Words.Recruiter, Words.Commander);
        ranks.Add(new RankView { Choice = ranks.Get<SingleChoice>()!, List = list });
        return SocialParts.List(SocialParts.Heading(Words.Members, Count), people,
            when.If(() => GivesRanks() && IsOther(),
                Kit.Column(Kit.Lines(Words.WhatRanksDo, Theme.Small, Theme.Soft), ranks).Gap(8)),
            when.If(IsOther,
                Buttons.Main(Words.InviteToPlatoon, () => PublicChatTab.Invite(list.SelectedUser), IconSet.Friends)),
            when.If(IsOther, SocialParts.SecondaryButtons(
                when.If(PublicChatTab.CanChatPrivately,
                    Buttons.Secondary(Words.Chat, () => PublicChatTab.StartPrivateChat(list.SelectedUser))),
                when.If(Excludes,
                    Buttons.Secondary(Words.Exclude, () => ClanManager.SendExclusionFromClan(list.SelectedUser))),
                when.If(Leads, Buttons.Secondary(Words.HandOver, () => ClanManager.HandOver(list.SelectedUser))))),
            when.If(IsAlone, Buttons.Main(Words.InviteOthers, invite, IconSet.Friends)),
            when.If(IsAlone, Buttons.Secondary(Words.DeclareWar, declareWar, IconSet.Flag)),
            when.If(() => !IsOther() && Leads() && !IsAlone(),
                Buttons.Main(Words.DeclareWar, declareWar, IconSet.Flag)),
            when.If(() => !IsOther(), SocialParts.SecondaryButtons(
                when.If(static () => CanRecruit() && !IsAlone(), Buttons.Secondary(Words.InviteOthers, invite)),
                when.If(Leads, Buttons.Secondary(Words.DisbandClan, ClanManager.DismissClan)),
                when.If(Serves, Buttons.Secondary(Words.LeaveClan, ClanManager.SendILeaveFromClan))))).Grow();

        static IEnumerable<UserInfo> Rows() =>
            ClanManager.Users.Select(Row).OrderBy(static user => user.RankOrder).ThenBy(static user => user.Order);

        static string Count() => ClanManager.Users.Count is > 0 and var count ? count.ToString(CultureInfo.InvariantCulture) : "";

        // Whether the player is the clan's only member. A new clan needs more members before it needs a war.
        static bool IsAlone() => ClanManager.Users.Count == 1;

        // The player's rights in the clan. Until the clan has been loaded, the player has none.
        static bool Leads() => ClanManager.MyUser is { IsGeneral: true };
        static bool Serves() => ClanManager.MyUser is { IsGeneral: false };
        static bool Excludes() => ClanManager.MyUser is { CanISendExclusionFromClan: true };
        static bool GivesRanks() => ClanManager.MyUser is { CanISetCommander: true, CanISetRecruit: true, CanISetSoldier: true };

        bool IsOther() => list.HasSelection && list.SelectedUser != ClanManager.MyUser?.UserNick;
        void Promote(int place) => ClanManager.SetRole(list.SelectedUser, _ranks[place]);
    }

    internal static UserInfo Row(ClanUser user)
    {
        var info = UserInfo.Of(user.UserNick) with { Role = user.UserFunction };
        return user.UserNick == ClanManager.MyUser?.UserNick ? info with { ActualState = StaticIdentifiers.ONLINE } : info;
    }

    // ---- players without a clan ----

    /// <param name="told">Shows the result of a search, or of a request to join a clan.</param>
    /// <param name="form">The form for founding a clan.</param>
    private static Node BuildSearch(VisibilityRules when, ClanInfo told, out Node form)
    {
        IReadOnlyList<ClanItem> found = [];
        var search = new TextEntry { MaxLength = TextRules.LongestClanName };
        var name = new TextEntry { MaxLength = TextRules.LongestClanName };
        var tag = new TextEntry { MaxLength = TextRules.LongestClanTag };
        var clans = Clans(() => found, out var list);
        var problem = new Problem { Text = Frames.Text("", Theme.Small, Theme.Bad, side: -1).Wrapped() };
        var price = Parts.Price(ClanManager.CoinCount, size: Theme.Lead);
        form = Kit.Column().Gap(14).Grow().And(
            SocialParts.Heading(Words.CreateClan),
            Entries.Field(name, Words.ClanName),
            Entries.Field(tag, Words.ClanTag),
            Kit.Text(problem.Text).With(problem),
            Kit.Space(),
            // the price is shown only above a button for founding a clan or for buying coins, because joining is free
            when.If(() => CanCreate() || LacksCoins(),
                Kit.Row(Kit.Text(Words.Price, color: Theme.Soft), Kit.Space(), price).Height(40)),
            when.If(() => !list.HasSelection && CanCreate(), Buttons.Main(Words.CreateClan, Create).EnabledOnceSeen()),
            when.If(LacksCoins, Buttons.Main(Words.GetCoins, BuyCoins)),
            when.If(() => list.HasSelection && CanCreate(),
                Buttons.Secondary(Words.CreateClan, Create, height: Buttons.MainHeight).EnabledOnceSeen()),
            when.If(static () => ClanManager.IsLocked,
                Buttons.Secondary(Words.CreateClan, ClanManager.ShowLockInfo, IconSet.Lock, Buttons.MainHeight)));
        return Kit.Column().Gap(14).Grow().And(
            SocialParts.Heading(Words.FindClan),
            Entries.Writing(search, Words.ClanNameOrEmpty, IconSet.Search, Look),
            when.If(() => found.Count > 0, clans),
            when.If(() => found.Count == 0 && !HasAnswer(), SocialParts.Hint(IconSet.Clan, Words.WhatClansDo)),
            when.If(HasAnswer, Kit.Text(told.InfoText)),
            when.If(() => list.HasSelection, Buttons.Main(Words.AskToJoin, Join)));

        bool HasAnswer() => told.InfoText.Text != "";
        bool LacksCoins() => !list.HasSelection && !ClanManager.IsLocked && !ClanManager.CanAffordClan;
        static bool CanCreate() => !ClanManager.IsLocked && ClanManager.CanAffordClan;
        static void BuyCoins() => ShopPanelController.Instance?.Open(ShoppingEnum.Coins);

        void Look()
        {
            var inVain = search.Text.Trim() == "" ? Words.NoClanYet : Words.NoSuchClan;
            BackEndManager.Instance?.FindClan(search.Text.Trim(), clans =>
            {
                found = clans;
                told.ShowInfoText(clans.Count == 0 ? inVain : "", Theme.Body);
            });
        }

        void Join()
        {
            // another search may have replaced the results
            var chosen = found.FirstOrDefault(clan => GetTitle(clan) == list.SelectedUser);
            if (chosen != null) ClanManager.JoinToClan(chosen, result => told.ShowInfoText(result, Theme.Body));
        }

        void Create()
        {
            problem.Text.Text = "";
            ClanManager.CreateClan(name.Text.Trim(), tag.Text.Trim(), problem.Show);
        }
    }

    /// <summary>A list of clans with the number of their members.</summary>
    internal static Node Clans(Func<IReadOnlyList<ClanItem>> found, out UserList list)
    {
        return SocialParts.PlayerList(() => found().Select(Row), out list);

        static UserInfo Row(ClanItem clan)
        {
            var members = Phrase.Untranslated($"{clan.Users.Count} / {ClanManager.MAXPlayerInClan}");
            return new(GetTitle(clan), StaticIdentifiers.ONLINE, members);
        }
    }

    internal static string GetTitle(ClanItem clan) => $"{clan.Name} [{clan.Tag}]";

    private sealed class ClanHeader : Component
    {
        public required Label Text { get; init; }
        public required Node Star { get; init; }

        public override void Frame()
        {
            Text.Text = $"{ClanManager.ClanNameString} [{ClanManager.ClanShortcutString}]".TrimStart();
            Star.IsOn = ClanManager.ClanStarValue;
        }
    }

    /// <summary>
    /// Shows why a clan can't be founded. The text blinks, so that players notice it even if the reason is the same as before.
    /// </summary>
    private sealed class Problem : Component
    {
        private const double SecondsOfBlinking = 2;

        public required Label Text { get; init; }

        private double _shownAt = double.NegativeInfinity;

        public void Show(Phrase why) => (Text.Text, _shownAt) = (why, Clock.Now);

        public override void Frame()
        {
            var seconds = Clock.Now - _shownAt;
            Text.Color = Theme.Bad.Fade(seconds < SecondsOfBlinking && seconds % 1 >= 0.5 ? 0.55f : 1);
        }
    }

    /// <summary>Shows the rank of the selected member.</summary>
    private sealed class RankView : Component
    {
        public required SingleChoice Choice { get; init; }
        public required UserList List { get; init; }

        public override void Frame()
        {
            var member = ClanManager.Users.FirstOrDefault(user => user.UserNick == List.SelectedUser);
            var place = _ranks.IndexOf(member?.UserFunction ?? 0);
            if (place != Choice.Chosen) Choice.Show(place);
        }
    }
}
