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
        var rules = new VisibilityRules();
        var isInviting = false;
        var members = BuildMembers(rules, declareWar, showOtherPlayers: () => isInviting = true);
        var otherPlayers = PlayerList.Build(rules, isForClan: true,
            Buttons.BuildSecondaryButton(UiText.Members, () => isInviting = false, IconSet.Left)).Grow();
        var resultView = new ClanInfo { InfoText = Frames.CreateLabel("", color: Theme.Gold, alignment: -1).WithWrapping() };
        var clanChat = BuildClanChat();
        var (search, creationForm) = BuildSearch(rules, resultView);
        return SocialElements.BuildTab(ActualChatPanel.Clan, rules,
            Layout.Column(rules.ShowIf(HasClan, clanChat), rules.ShowIf(static () => !HasClan(), search)).With(resultView),
            Layout.Column(
                rules.ShowIf(() => HasClan() && !IsInviting(), members),
                rules.ShowIf(() => HasClan() && IsInviting(), otherPlayers),
                rules.ShowIf(static () => !HasClan(), creationForm)));

        bool IsInviting() => isInviting && CanRecruit();
    }

    private static bool HasClan() => ClanManager.HasClan;
    private static bool CanRecruit() => ClanManager.MyUser is { CanISendClanInvitation: true };

    // ---- players with a clan ----

    private static Node BuildClanChat()
    {
        var nameLabel = Frames.CreateLabel("", Theme.LeadFontSize, alignment: -1, weight: FontWeight.SemiBold).WithEllipsis();
        var star = UiElements.BuildIcon(IconSet.Star, 22, Theme.Gold);
        var header = Layout.Row().Gap(10).With(new ClanHeader { Text = nameLabel, Star = star }).WithChildren(
            star,
            Layout.Text(nameLabel).Grow(),
            Buttons.BuildSecondaryButton(UiText.ClanRating, static () => BrigadeStatistics.Instatce?.ShowPanel(), IconSet.Trophy,
                height: 42));
        var chat = SocialElements.BuildChat(
            ActualChatPanel.Clan, static () => ClanManager.Messages, ClanManager.SendClanMessage, UiText.WriteToClan);
        return Layout.Column(header, chat).Gap(14).Grow();
    }

    /// <param name="showOtherPlayers">Called to show players who aren't in the clan yet.</param>
    private static Node BuildMembers(VisibilityRules rules, Action declareWar, Action showOtherPlayers)
    {
        var list = SocialElements.CreatePlayerList(GetRows);
        var rankControl = InputControls.BuildSegmentedControl(0, SetRank, UiText.Soldier, UiText.Recruiter, UiText.Commander);
        rankControl.Add(new RankView { Selection = rankControl.Get<SingleChoice>()!, List = list });
        return SocialElements.BuildList(SocialElements.BuildHeading(UiText.Members, GetCountText), list.Node,
            rules.ShowIf(() => CanSetRanks() && IsOtherMemberSelected(),
                Layout.Column(Layout.BuildWrappedText(UiText.ClanRankDescription, Theme.SmallFontSize, Theme.MutedText), rankControl)
                    .Gap(8)),
            rules.ShowIf(IsOtherMemberSelected,
                Buttons.BuildPrimaryButton(UiText.InviteToPlatoon, () => PublicChatTab.InviteToPlatoon(list.SelectedUser),
                    IconSet.Friends)),
            rules.ShowIf(IsOtherMemberSelected, SocialElements.BuildSecondaryButtons(
                rules.ShowIf(PublicChatTab.CanChatPrivately,
                    Buttons.BuildSecondaryButton(UiText.Chat, () => PublicChatTab.StartPrivateChat(list.SelectedUser))),
                rules.ShowIf(CanExclude,
                    Buttons.BuildSecondaryButton(UiText.RemoveMember, () => ClanManager.SendExclusionFromClan(list.SelectedUser))),
                rules.ShowIf(IsGeneral,
                    Buttons.BuildSecondaryButton(UiText.HandOverClan, () => ClanManager.HandOverClan(list.SelectedUser))))),
            rules.ShowIf(IsAlone, Buttons.BuildPrimaryButton(UiText.InvitePlayers, showOtherPlayers, IconSet.Friends)),
            rules.ShowIf(IsAlone, Buttons.BuildSecondaryButton(UiText.DeclareWar, declareWar, IconSet.Flag)),
            rules.ShowIf(() => !IsOtherMemberSelected() && IsGeneral() && !IsAlone(),
                Buttons.BuildPrimaryButton(UiText.DeclareWar, declareWar, IconSet.Flag)),
            rules.ShowIf(() => !IsOtherMemberSelected(), SocialElements.BuildSecondaryButtons(
                rules.ShowIf(static () => CanRecruit() && !IsAlone(), Buttons.BuildSecondaryButton(UiText.InvitePlayers, showOtherPlayers)),
                rules.ShowIf(IsGeneral, Buttons.BuildSecondaryButton(UiText.DisbandClan, ClanManager.DismissClan)),
                rules.ShowIf(IsOrdinaryMember, Buttons.BuildSecondaryButton(UiText.LeaveClan, ClanManager.SendILeaveFromClan))))).Grow();

        static IEnumerable<UserInfo> GetRows() =>
            ClanManager.Users.Select(CreateRow).OrderBy(static user => user.RankSortOrder).ThenBy(static user => user.Order);

        static string GetCountText() => ClanManager.Users.Count is > 0 and var count ? count.ToString(CultureInfo.InvariantCulture) : "";

        // Whether the player is the clan's only member. A new clan needs more members before it needs a war.
        static bool IsAlone() => ClanManager.Users.Count == 1;

        // The player's rights in the clan. Until the clan has been loaded, the player has none.
        static bool IsGeneral() => ClanManager.MyUser is { IsGeneral: true };
        static bool IsOrdinaryMember() => ClanManager.MyUser is { IsGeneral: false };
        static bool CanExclude() => ClanManager.MyUser is { CanISendExclusionFromClan: true };
        static bool CanSetRanks() => ClanManager.MyUser is { CanISetCommander: true, CanISetRecruit: true, CanISetSoldier: true };

        bool IsOtherMemberSelected() => list.HasSelection && list.SelectedUser != ClanManager.MyUser?.UserNick;
        void SetRank(int index) => ClanManager.SetRole(list.SelectedUser, _ranks[index]);
    }

    internal static UserInfo CreateRow(ClanUser user)
    {
        var info = UserInfo.Create(user.UserNick) with { Role = user.UserFunction };
        return user.UserNick == ClanManager.MyUser?.UserNick ? info with { ActualState = StaticIdentifiers.ONLINE } : info;
    }

    // ---- players without a clan ----

    /// <param name="resultView">Shows the result of a search, or of a request to join a clan.</param>
    /// <returns>The search for clans, and the form for founding one.</returns>
    private static (Node Search, Node CreationForm) BuildSearch(VisibilityRules rules, ClanInfo resultView)
    {
        IReadOnlyList<ClanItem> searchResults = [];
        var searchEntry = new TextEntry { MaxLength = TextRules.MaxClanNameLength };
        var nameEntry = new TextEntry { MaxLength = TextRules.MaxClanNameLength };
        var tagEntry = new TextEntry { MaxLength = TextRules.MaxClanTagLength };
        var list = CreateClanList(() => searchResults);
        var errorView = new ClanCreationError
        {
            Text = Frames.CreateLabel("", Theme.SmallFontSize, Theme.DangerColor, alignment: -1).WithWrapping(),
        };
        var price = UiElements.BuildPrice(ClanManager.CoinCount, size: Theme.LeadFontSize);
        var creationForm = Layout.Column().Gap(14).Grow().WithChildren(
            SocialElements.BuildHeading(UiText.CreateClan),
            TextFields.BuildField(nameEntry, UiText.ClanName),
            TextFields.BuildField(tagEntry, UiText.ClanTag),
            Layout.Text(errorView.Text).With(errorView),
            Layout.Space(),
            // the price is shown only above a button for founding a clan or for buying coins, because joining is free
            rules.ShowIf(() => CanCreate() || LacksCoins(),
                Layout.Row(Layout.Text(UiText.Price, color: Theme.MutedText), Layout.Space(), price).Height(40)),
            rules.ShowIf(() => !list.HasSelection && CanCreate(),
                Buttons.BuildPrimaryButton(UiText.CreateClan, CreateClan).BlockEarlyClicks()),
            rules.ShowIf(LacksCoins, Buttons.BuildPrimaryButton(UiText.GetCoins, BuyCoins)),
            rules.ShowIf(() => list.HasSelection && CanCreate(),
                Buttons.BuildSecondaryButton(UiText.CreateClan, CreateClan, height: Buttons.PrimaryButtonHeight).BlockEarlyClicks()),
            rules.ShowIf(static () => ClanManager.IsLocked,
                Buttons.BuildSecondaryButton(UiText.CreateClan, ClanManager.ShowLockInfo, IconSet.Lock, Buttons.PrimaryButtonHeight)));
        var search = Layout.Column().Gap(14).Grow().WithChildren(
            SocialElements.BuildHeading(UiText.FindClan),
            TextFields.BuildFieldWithButton(searchEntry, UiText.ClanNameOrEmpty, IconSet.Search, SearchClans),
            rules.ShowIf(() => searchResults.Count > 0, list.Node),
            rules.ShowIf(() => searchResults.Count == 0 && !HasResultText(),
                SocialElements.BuildHint(IconSet.Clan, UiText.ClanDescription)),
            rules.ShowIf(HasResultText, Layout.Text(resultView.InfoText)),
            rules.ShowIf(() => list.HasSelection, Buttons.BuildPrimaryButton(UiText.AskToJoin, RequestToJoin)));
        return (search, creationForm);

        bool HasResultText() => resultView.InfoText.Text != "";
        bool LacksCoins() => !list.HasSelection && !ClanManager.IsLocked && !ClanManager.CanAffordClan;
        static bool CanCreate() => !ClanManager.IsLocked && ClanManager.CanAffordClan;
        static void BuyCoins() => ShopPanelController.Instance?.Open(ShoppingEnum.Coins);

        void SearchClans()
        {
            var notFoundText = searchEntry.Text.Trim() == "" ? UiText.NoClansYet : UiText.ClanNotFound;
            BackEndManager.Instance?.FindClan(searchEntry.Text.Trim(), clans =>
            {
                searchResults = clans;
                resultView.ShowInfoText(clans.Count == 0 ? notFoundText : "", Theme.BodyFontSize);
            });
        }

        void RequestToJoin()
        {
            // the selected clan may be missing, because another search has replaced the results
            var selectedClan = searchResults.FirstOrDefault(clan => GetTitle(clan) == list.SelectedUser);
            if (selectedClan != null) ClanManager.JoinToClan(selectedClan, result => resultView.ShowInfoText(result, Theme.BodyFontSize));
        }

        void CreateClan()
        {
            errorView.Text.Text = "";
            ClanManager.CreateClan(nameEntry.Text.Trim(), tagEntry.Text.Trim(), errorView.Show);
        }
    }

    /// <summary>A list of clans with the number of their members.</summary>
    internal static UserList CreateClanList(Func<IReadOnlyList<ClanItem>> getClans)
    {
        return SocialElements.CreatePlayerList(() => getClans().Select(CreateRow));

        static UserInfo CreateRow(ClanItem clan)
        {
            var members = Phrase.FromText($"{clan.Users.Count} / {ClanManager.MAXPlayerInClan}");
            return new(GetTitle(clan), StaticIdentifiers.ONLINE, members);
        }
    }

    internal static string GetTitle(ClanItem clan) => $"{clan.Name} [{clan.Tag}]";

    private sealed class ClanHeader : Component
    {
        public required Label Text { get; init; }
        public required Node Star { get; init; }

        public override void OnFrame()
        {
            Text.Text = $"{ClanManager.ClanNameString} [{ClanManager.ClanShortcutString}]".TrimStart();
            Star.IsOn = ClanManager.ClanStarValue;
        }
    }

    /// <summary>
    /// Shows why a clan can't be founded. The text blinks, so that players notice it even if the reason is the same as before.
    /// </summary>
    private sealed class ClanCreationError : Component
    {
        private const double BlinkSeconds = 2;

        public required Label Text { get; init; }

        private double _shownTime = double.NegativeInfinity;

        public void Show(Phrase reason) => (Text.Text, _shownTime) = (reason, Clock.Now);

        public override void OnFrame()
        {
            var elapsedSeconds = Clock.Now - _shownTime;
            Text.Color = Theme.DangerColor.Fade(elapsedSeconds < BlinkSeconds && elapsedSeconds % 1 >= 0.5 ? 0.55f : 1);
        }
    }

    /// <summary>Shows the rank of the selected member.</summary>
    private sealed class RankView : Component
    {
        public required SingleChoice Selection { get; init; }
        public required UserList List { get; init; }

        public override void OnFrame()
        {
            var member = ClanManager.Users.FirstOrDefault(user => user.UserNick == List.SelectedUser);
            var index = _ranks.IndexOf(member?.UserFunction ?? 0);
            if (index != Selection.SelectedIndex) Selection.Show(index);
        }
    }
}
