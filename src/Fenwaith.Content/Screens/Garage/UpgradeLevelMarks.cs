namespace Fenwaith.Content;

/// <summary>Shows a mark for each upgrade level, grouped by stages.</summary>
internal static class UpgradeLevelMarks
{
    public static UpgradeLevels Create()
    {
        var stages = Enumerable.Range(0, UpgradableItem.StageCount);
        var levels = new UpgradeLevels
        {
            Level = Labels.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.SemiBold),
            ReachedLevelMarkers = CreateMarkers("Lit", Theme.SuccessColor),
            NextLevelMarkers = CreateMarkers("Next", Theme.SuccessColor.Fade(0.4f)),
            StageEffects = [.. stages.Select(static _ => LightBurst.Create())],
        };
        return levels.PlaceOn(Layout.Column().Gap(9).Named("Level").WithChildren(
            Layout.Row(
                Layout.Text(UiText.Upgrades, Theme.BodyFontSize, Theme.MutedText),
                Layout.Space(),
                Layout.Text(levels.Level),
                Layout.Text(UiText.OfLevelCount.Format(UpgradePrices.MaxLevel), Theme.SmallFontSize, Theme.MutedText)),
            Layout.Row([.. stages.Select(stage => BuildStage(levels, stage))]).Gap(12).Named("Marks")));
    }

    private static Node[] CreateMarkers(string name, Color color)
    {
        var levels = Enumerable.Range(0, UpgradePrices.MaxLevel);
        return [.. levels.Select(_ => Layout.CreateStretchedNode(name, CreateBackground(color), isOn: false))];
    }

    private static RoundedPanel CreateBackground(Color color) => new() { Radius = 3, Color = color };

    private static Node BuildStage(UpgradeLevels levels, int stage)
    {
        var levelIndices = Enumerable.Range(stage * UpgradableItem.LevelsPerStage, UpgradableItem.LevelsPerStage);
        return Layout.Row([.. levelIndices.Select(index => BuildMark(levels, index))]).Gap(4).Grow()
            .WithChildren(levels.StageEffects[stage].Node);
    }

    private static Node BuildMark(UpgradeLevels levels, int index) =>
        new Node("Mark") { CreateBackground(Theme.SunkenSurface), levels.NextLevelMarkers[index], levels.ReachedLevelMarkers[index] }
            .Height(12).Grow();
}
