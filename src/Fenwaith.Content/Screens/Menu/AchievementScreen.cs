namespace Fenwaith.Content;

/// <summary>The achievement in progress: its button in the hangar, and the window behind it. Both show how far it is with ten arrows.</summary>
public static class AchievementScreen
{
    private const int Arrows = 10;
    private const float BarHeight = 38;

    public static Node Button(out AchievementButton awards)
    {
        var (unseen, arrows) = (Frames.Text("", 17, weight: FontWeight.SemiBold), Row(size: 13, Theme.Action, Theme.Faint.Fade(0.5f), out var progress));
        var badge = Kit.Row(Kit.Text(unseen)).Pad(8, 0).High(26).With(new Plate { Radius = 13, Color = Theme.Bad }).Pin(1, 1, -9, -11).Named("Badge");
        var button = Kit.Column(Kit.Row(Parts.Sign(Signs.Trophy, 24, Theme.Soft), Kit.Text(Words.Awards)).Gap(16), arrows.High(13)).Gap(8).Pad(18, 13)
            .Press(static () => AchievementWindow.Instance?.ShowPanel()).And(badge).Named("Awards");
        awards = new() { Button = button, Arrows = progress, Badge = badge, Unseen = unseen };
        return button;
    }

    public static Node Build()
    {
        var (name, text) = (Frames.Text("", Theme.Head, weight: FontWeight.Bold), Frames.Text("", Theme.Body, Theme.Soft).Wrapped());
        var (percent, bar) = (Frames.Text("", Theme.Lead, side: 1, weight: FontWeight.SemiBold), new Plate());
        var (coins, gold) = (Frames.Text("", Theme.Lead, weight: FontWeight.SemiBold), Frames.Text("", Theme.Lead, weight: FontWeight.SemiBold));
        var arrows = Row(size: 22, Theme.OnAction.Fade(0.55f), Theme.Faint.Fade(0.5f), out var progress).Fill();
        var reward = Kit.Row(
            Kit.Text(Words.Reward, Theme.Small, Theme.Soft),
            Kit.Row(Parts.Sign(Signs.Coin, 26, Theme.Coin), Kit.Text(coins)).Gap(8),
            Kit.Row(Parts.Sign(Signs.Gold, 26, Theme.Gold), Kit.Text(gold)).Gap(8))
            .Gap(24).Along(0).High(64).Sunken();
        var frame = Dialogs.Frame(Signs.Trophy, Theme.Gold, name,
            Kit.Text(text), Kit.Space(4), Kit.Row(Parts.Bar(bar, Theme.Action, BarHeight).And(arrows).Grow(), Kit.Text(percent).Wide(70)).Gap(12), reward)
            .And(Dialogs.Cross(static () => AchievementWindow.Instance?.HidePanel())).Pin(0.5f, 0.5f);
        return Pages.Fading("AchievementWindow", out var slide, 0.7f, frame).With(new AchievementWindow
        {
            Slide = slide, QuestName = name, QuestText = text, PercentText = percent, ProgressBar = bar, Arrows = progress,
            RewardText = coins, RewardGoldText = gold, Reward = reward,
        });
    }

    private static Node Row(float size, Color passed, Color ahead, out ArrowPanelController progress)
    {
        var arrows = Enumerable.Range(0, Arrows).Select(static _ => new Sign { Sketch = Signs.Right }).ToArray();
        progress = new() { Arrows = arrows, Passed = passed, Ahead = ahead };
        return Kit.Row([.. arrows.Select(arrow => Kit.Row(new Node("Arrow") { arrow }.Size(size, size)).Along(0).Wide(1).Grow())]).Named("Arrows");
    }
}
