namespace Fenwaith.Content;

/// <summary>The next war with its countdown and its team, the wars before it, and opponents for another one.</summary>
internal static class ClanWarTab
{
    private enum View { Team, Wars, Opponents }

    public static Node Build()
    {
        var (when, shown, found) = (new ShownWhile(), View.Team, (IReadOnlyList<ClanItem>)[]);
        var told = Frames.Text("", Theme.Small, Theme.Gold, side: -1).Wrapped();
        var views = Choices.Choice(0, place => Show((View)place), Words.TeamChat, Words.Wars, Words.DeclareWar);
        when.If(IsCommander, views.Child((int)View.Opponents));
        var rows = new RowList { Make = WarRow.Make, Fill = static (row, number) => row.Get<WarRow>()!.Show(BrigadeBattlesController.Wars[number]) };
        var opponents = ClanTab.Clans(() => found, out var enemies);
        var view = Kit.Column(Next(), views,
            when.If(() => shown == View.Team, SocialParts.Chat(ActualChatPanel.BrigadeBattle, static () => BrigadeBattlesController.Messages, BrigadeBattlesController.SendMessage)),
            when.If(() => shown == View.Wars, Scrolls.List(rows).With(new WarsView { Rows = rows })),
            when.If(() => shown == View.Opponents && found.Count == 0, SocialParts.Empty(Signs.Clan, Words.NoOpponents)),
            when.If(() => shown == View.Opponents && found.Count > 0, Kit.Column(opponents, Kit.Text(told), when.If(() => enemies.HasActual, Buttons.Main(Words.DeclareWar, Declare, Signs.Flag))).Gap(14).Grow())).Gap(14);

        var people = SocialParts.People(static () => ClanManager.Users.Select(Row).OrderBy(static user => user.Note == Words.Team ? -1 : user.Order), out var list);
        return SocialParts.Tab(ActualChatPanel.BrigadeBattle, when, view, SocialParts.List(SocialParts.Heading(Words.Team), people,
            when.If(() => IsCommander() && list.HasActual && !IsInTeam(list.ActualUser), Buttons.Main(Words.AddToTeam, () => BrigadeBattlesController.AddUserToBattle(list.ActualUser), Signs.Flag)),
            when.If(() => IsCommander() && list.HasActual && IsInTeam(list.ActualUser), Buttons.Quiet(Words.RemoveFromTeam, () => BrigadeBattlesController.SendDeleteUserFromBattle(list.ActualUser)))));

        void Show(View next)
        {
            shown = next;
            told.Text = "";
            if (next == View.Opponents) BackEndManager.Instance?.FindClanForWar("", clans => found = clans);
        }

        void Declare() => BrigadeBattlesController.DeclareBattle(found.First(clan => ClanTab.TitleOf(clan) == enemies.ActualUser), text => told.Text = text);
    }

    private static bool IsCommander() => ClanManager.MyUser is { CanIAddOrRemoveFromBattle: true };
    private static bool IsInTeam(string nick) => BrigadeBattlesController.WarPlayers.Contains(nick);
    private static UserInfo Row(ClanUser user) => IsInTeam(user.UserNick) ? ClanTab.Row(user) with { Note = Words.Team } : ClanTab.Row(user);

    /// <summary>The two sides, and the time that is left as the largest thing on the screen.</summary>
    private static Node Next()
    {
        var (sides, left, text) = (Frames.Text("", Theme.Title, weight: FontWeight.SemiBold), Frames.Number("", Theme.Huge), Frames.Text("", Theme.Small, Theme.Soft).Wrapped());
        return Kit.Column(Kit.Text(sides), Kit.Text(left), Kit.Text(text)).Gap(4).Pad(14).Card().With(new NextWar { Sides = sides, Left = left, Text = text }).Named("NextWar");
    }

    internal static string SidesOf(BrigadeWar war) => $"[{war.ChallangerTag}] \u2013 [{war.InvitedTag}]";

    private sealed class NextWar : Component
    {
        public required Label Sides { get; init; }
        public required Label Left { get; init; }
        public required Label Text { get; init; }

        public override void Frame()
        {
            var war = BrigadeBattlesController.ActualBrigadeWar;
            (Sides.Node.IsOn, Left.Node.IsOn) = (war != null, war is { SecondsLeft: > 0 });
            if (war == null)
            {
                Text.Text = Words.NoWarNear;
                return;
            }
            var left = TimeSpan.FromSeconds(Math.Max(0, war.SecondsLeft));
            (Sides.Text, Left.Text) = (SidesOf(war), left.ToString(@"mm\:ss", CultureInfo.InvariantCulture));
            Left.Color = left.TotalSeconds > BrigadeBattlesController.LastSeconds ? Theme.Text : Theme.Bad.Fade(left.Milliseconds < 700 ? 1 : 0.4f); // it blinks
            Text.Text = war.SecondsLeft > 0 ? Words.WarOnMap.With(Phrase.Of(Net.Maps.All[war.MapID].Name)) : Words.WarGoesOn;
        }
    }

    private sealed class WarsView : Component
    {
        public required RowList Rows { get; init; }

        private IReadOnlyList<BrigadeWar> _shown = [];

        public override void Frame()
        {
            if (ReferenceEquals(_shown, BrigadeBattlesController.Wars)) return;
            _shown = BrigadeBattlesController.Wars;
            Rows.Show(_shown.Count);
        }
    }

    /// <summary>A war that has begun shows its result where its date stood.</summary>
    private sealed class WarRow : Component
    {
        private readonly Label _sides = Frames.Text("", side: -1, weight: FontWeight.SemiBold), _when = Frames.Text("", Theme.Small, side: 1);

        public static Node Make()
        {
            var (row, ground) = (new WarRow(), new Plate { Radius = 9 });
            ground.ShowChosen(false);
            return Kit.Row(Kit.Text(row._sides), Kit.Space(), Kit.Text(row._when)).Pad(15, 0).With(ground, row).Named("War");
        }

        public void Show(BrigadeWar war)
        {
            _sides.Text = SidesOf(war);
            (_when.Text, _when.Color) = war.HasWon switch
            {
                true => ((string)Words.Victory, Theme.Good),
                false => (Words.Defeat, Theme.Bad),
                _ when war.IsOpen && war.SecondsLeft > 0 => ((Clock.Local + TimeSpan.FromSeconds(war.SecondsLeft)).ToString("dd.MM HH:mm", CultureInfo.InvariantCulture), Theme.Text),
                _ when war.IsOpen => (Words.WarGoesOn, Theme.Gold),
                _ => (war.Status == Net.WarStates.Draw ? Words.Draw : Words.WarIsCounted, Theme.Gold),
            };
        }
    }
}
