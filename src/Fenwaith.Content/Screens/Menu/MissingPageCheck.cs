namespace Fenwaith.Content;

/// <summary>Logs an error if a row of the menu opens a page that is missing from the scene.</summary>
public sealed class MissingPageCheck : Component
{
    public required string PageName { get; init; }
    public required Func<bool> IsInScene { get; init; }

    public override void OnStarted()
    {
        if (IsInScene()) return;
        Log.Error($"The row \"{Node.Name}\" of the hangar's list opens {PageName}, which is not in the scene. " +
            "Add the screen that builds it to MainMenuScreen.Build().");
    }
}
