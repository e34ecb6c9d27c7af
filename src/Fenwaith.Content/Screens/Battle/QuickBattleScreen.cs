namespace Fenwaith.Content;

/// <summary>Seen for a moment before a battle, or for longer when no server answers.</summary>
public static class QuickBattleScreen
{
    [Scene(AppConstant.SceneLobby)]
    [Scene(AppConstant.SceneLoading)] // the way to the menu leads here, for there is no menu yet
    internal static Node Build()
    {
        var message = Frames.Text("Preparing the battle ...", Theme.Lead, Theme.Soft);
        return new("QuickBattle")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new ProfileLoader(),
            new QuickBattle { Message = message },
            new Node("Camera") { new Camera { IsMain = true } },
            new Node("Screen")
            {
                new ScreenLayer(), Frames.Ground(), new Node("Title", at: new(0, 60, 0), size: new(1200, 100)) { Frames.Text("FENWAITH", Theme.Huge, weight: FontWeight.Bold) },
                new Node("Message", at: new(0, -20, 0), size: new(1200, 60)) { message },
            },
        };
    }
}
