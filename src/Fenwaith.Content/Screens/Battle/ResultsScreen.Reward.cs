namespace Fenwaith.Content;

// The player's reward, rank and medals.
public static partial class ResultsScreen
{
    private const float RewardWidth = 480, MedalWidth = 214;

    private static Node BuildReward(GameResultsManageruUI results, Node rank, Node[] medals)
    {
        var own = GameStats.Instance.GetMyPlayerStats();
        var (withPremium, without) = own.CoinsWithAndWithoutPremium;
        var reward = Kit.Column().Gap(18).Pad(22).Width(RewardWidth).With(Frames.Panel()).Named("Reward").And(
            Kit.Row().Gap(12).And(
                Earned(Words.WithPremium, withPremium, own.XP, isPaid: own.IsPlatinum, Theme.Premium),
                Earned(Words.WithoutPremium, without, own.XP, isPaid: !own.IsPlatinum, Theme.Text)),
            rank);
        foreach (var pair in medals.Chunk(2)) reward.Add(Kit.Row(pair).Gap(8).Height(58));
        var hasNext = GameResultsManageruUI.IsNextBattleOffered;
        if (hasNext) reward.Add(Buttons.Main(Words.NextBattle, results.OnClickPlayButton, IconSet.Play));
        var menu = hasNext
            ? Buttons.Secondary(Words.MainMenu, results.OnClickMainMenuButton)
            : Buttons.Main(Words.MainMenu, results.OnClickMainMenuButton);
        return reward.And(MessagesScreen.WithUnreadBadge(menu, isGameResult: true));
    }

    /// <summary>The reward with or without a premium account. The reward that the player doesn't get is dimmed.</summary>
    private static Node Earned(Phrase name, int coins, int experience, bool isPaid, Color color)
    {
        var points = Words.ExperienceOf.With(NumberFormatter.FormatGrouped(experience));
        return Kit.Column().Gap(9).Pad(18, 14).CrossAlign(-1).Sunken(12).Grow().Named(name.Name).And(
            Kit.Row().Gap(8).And(
                Parts.Icon(IconSet.Diamond, 18, Lit(color)),
                Kit.Text(name, Theme.Small, Lit(color), FontWeight.SemiBold)),
            Kit.Row().Gap(10).And(
                Parts.Icon(IconSet.Coin, 30, Lit(Theme.Coin)),
                Kit.Value(NumberFormatter.FormatGrouped(coins), Theme.Head, Lit(Theme.Text))),
            Kit.Row().Gap(12).And(
                Parts.Icon(IconSet.Star, 22, Lit(Theme.Action)),
                Kit.Value(points, Theme.Body, Lit(Theme.Text))));

        Color Lit(Color part) => isPaid ? part : Theme.Faint;
    }

    private static Node Rank(Node levelUp, InsigniaView newRank, Label newLevel, out PanelUserRankinguUI ranking)
    {
        var (counted, goal) = (new RoundBox(), new RoundBox());
        var counting = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Counting"), Loops = true };
        var bonus = Words.NewLevelPays.With(NumberFormatter.FormatGrouped(UserRanking.LevelUpBonusCoins));
        var row = Kit.Row().Gap(18).Named("Rank").And(
            Insignias.Badge(74, out var rank, counted),
            Kit.Column().Gap(8).Grow().And(
                Kit.Row().And(
                    Kit.Text(out var level, Theme.Lead, side: -1, weight: FontWeight.SemiBold),
                    Kit.Space(),
                    Kit.Text(out var points, Theme.Lead, Theme.Good, side: 1, weight: FontWeight.SemiBold)),
                Parts.Bar(counted, Theme.Action, 10, goal),
                Kit.Text(bonus, Theme.Small, Theme.Soft)));
        ranking = new()
        {
            Rank = rank,
            levelNumber = level,
            vasksNumber = points,
            TotalBar = goal,
            levelUp = levelUp,
            NewRank = newRank,
            NewLevel = newLevel,
            countingSound = counting,
        };
        return row.With(ranking, counting);
    }

    /// <summary>The banner that announces a new level. It covers the page for a few seconds, but doesn't block clicks.</summary>
    private static Node LevelUp(out InsigniaView rank, out Label level)
    {
        var ground = new RoundBox
        {
            Radius = 2,
            Color = Theme.Scrim with { A = 0.96f },
            BorderColor = Theme.Action,
            LineBottom = Theme.Action,
            LineWidth = 2,
        };
        var band = Kit.Column().Gap(16).CrossAlign(0).Align(0).Height(320).PinAcross(-4);
        band.With(ground, Slides.ShrinkIn(0.3f)).And(
            Kit.Row().Gap(34).And(
                Insignias.Badge(146, out rank),
                Kit.Column().Gap(0).And(
                    Kit.Text(Words.NewLevel, Theme.Title, Theme.Action, FontWeight.SemiBold),
                    Kit.Text(out level, 110, weight: FontWeight.Bold))),
            Kit.Row().Gap(16).And(
                Kit.Text(Words.Bonus, Theme.Lead, Theme.Soft),
                Parts.Money(UserRanking.LevelUpBonusCoins, size: Theme.Title)));
        var fanfare = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/upgrade"), AutoPlay = true };
        return new Node("LevelUp", on: false) { band, fanfare }.Fill();
    }

    private static Node Medal(VectorIcon sign, Phrase name, int gold)
    {
        var sparks = LightBurst.Build(out var burst);
        burst.Play(); // the sparks start as soon as the medal appears
        var ground = new RoundBox
        {
            Radius = 29,
            Color = Theme.Gold.Fade(0.14f),
            BorderColor = Theme.Gold,
            LineBottom = Theme.Gold,
            LineWidth = 2,
        };
        var medal = Kit.Row().Gap(10).Width(MedalWidth).With(Slides.ShrinkIn(0.3f)).Named(name.Name).And(
            Kit.Column(sparks, Parts.Icon(sign, 31, Theme.Gold)).CrossAlign(0).Align(0).Size(58, 58).With(ground),
            Kit.Column().Gap(3).CrossAlign(-1).And(
                Kit.Text(name, Theme.Small, weight: FontWeight.SemiBold),
                Parts.Money(gold, isGold: true, Theme.Small, Theme.Gold)));
        medal.Area.Pivot = new(0, 0.5f); // keeps the medal's icon inside the panel while the medal zooms in
        return medal;
    }
}
