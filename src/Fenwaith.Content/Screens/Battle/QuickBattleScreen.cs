namespace Fenwaith.Content;

/// <summary>Seen for a moment before a battle, or for longer when no server answers.</summary>
public static class QuickBattleScreen
{
    [Scene(AppConstant.SceneLobby)]
    internal static Node Build()
    {
        var message = Frames.Text(Words.PreparingBattle, Theme.Lead, Theme.Soft).Wrapped();
        var screen = new Node("Screen")
        {
            new ScreenLayer(), Frames.Ground(),
            Kit.Column(Kit.Value("FENWAITH", Theme.Huge, weight: FontWeight.Bold, side: 0), Kit.Text(message)).Wide(1200),
        };
        return new("QuickBattle")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new ProfileLoader(),
            new QuickBattle { Message = message, Screen = screen },
            new Node("Camera") { new Camera { IsMain = true } },
            screen,
        };
    }
}
