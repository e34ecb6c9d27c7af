namespace Fenwaith.Content;

/// <summary>
/// The achievement that the player is working towards: its button in the hangar, and the window that the button opens. Both show the
/// progress as ten arrows.
/// </summary>
public static class AchievementScreen
{
    private const int ArrowCount = 10;
    private const float BarHeight = 38;

    public static Node BuildButton(out AchievementButton awards)
    {
        var unseen = Frames.Text("", 17, weight: FontWeight.SemiBold);
        var badge = Parts.Badge(unseen, Theme.Bad);
        var button = Kit.Column().Gap(8).Pad(18, 13).Named("Awards").And(
            Kit.Row(Parts.Icon(IconSet.Trophy, 24, Theme.Soft), Kit.Text(Words.Awards)).Gap(16),
            Row(size: 13, Theme.Action, Theme.Faint.Fade(0.5f), out var progress).Height(13),
            badge,
            LightBurst.Build(out var sparks));
        button.Clickable(static () => AchievementWindow.Instance?.ShowPanel());
        awards = new() { Button = button, Arrows = progress, Badge = badge, UnseenLabel = unseen, Sparks = sparks };
        return button;
    }

    public static Node Build()
    {
        var name = Frames.Text("", Theme.Head, weight: FontWeight.Bold);
        var bar = new RoundBox();
        var arrows = Row(size: 22, Theme.OnAction.Fade(0.55f), Theme.Faint.Fade(0.5f), out var progress).Fill();
        var frame = Dialogs.Frame(IconSet.Trophy, Theme.Gold, name,
            Kit.Lines(out var text, Theme.Body, Theme.Soft),
            Kit.Space(4),
            Kit.Row().Gap(12).And(
                Parts.Bar(bar, Theme.Action, BarHeight).And(arrows).Grow(),
                Kit.Text(out var percent, Theme.Lead, side: 1, weight: FontWeight.SemiBold).Width(70)),
            Kit.Row().Gap(24).Align(0).Height(64).Sunken().As(out var reward).And(
                Kit.Text(Words.Reward, Theme.Small, Theme.Soft),
                Parts.Money(out var coins, size: Theme.Lead),
                Parts.Money(out var gold, isGold: true, Theme.Lead)));
        frame.And(Dialogs.CloseButton(static () => AchievementWindow.Instance?.HidePanel())).Pin(0.5f, 0.5f);
        return Pages.Fading("AchievementWindow", out var slide, 0.7f, frame).With(new AchievementWindow
        {
            Slide = slide,
            QuestName = name,
            QuestText = text,
            PercentText = percent,
            ProgressBar = bar,
            Arrows = progress,
            RewardText = coins,
            RewardGoldText = gold,
            Reward = reward,
        });
    }

    private static Node Row(float size, Color passed, Color ahead, out ArrowPanelController progress)
    {
        var arrows = Enumerable.Range(0, ArrowCount).Select(static _ => new Icon { Shape = IconSet.Right }).ToArray();
        progress = new() { Arrows = arrows, ReachedColor = passed, RemainingColor = ahead };
        return Kit.Row([.. arrows.Select(Place)]).Named("Arrows");

        Node Place(Icon arrow) => Kit.Row(new Node("Arrow") { arrow }.Size(size, size)).Align(0).Width(1).Grow();
    }
}
