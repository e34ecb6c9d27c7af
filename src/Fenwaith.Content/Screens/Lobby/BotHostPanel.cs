namespace Fenwaith.Content;

/// <summary>What both screens of a bot host have in common: a vehicle in the hangar, and a panel beside it.</summary>
internal static class BotHostPanel
{
    /// <summary>Metres by which the camera is moved sideways, so that the vehicle is in the centre beside the panel.</summary>
    public const float CameraOffset = 3.1f;

    /// <param name="controller">The component that the elements of the panel belong to.</param>
    /// <param name="elements">The contents of the panel, from top to bottom.</param>
    public static Node BuildScreen(
        string name, Node stage, Component controller, Node header, params ReadOnlySpan<Node> elements) => new(name)
    {
        new Node("BackEndManager") { new BackEndManager() },
        new ProfileLoader(),
        stage,
        controller,
        new Node("Screen")
        {
            new ScreenLayer(),
            Backdrops.BuildEdgeGradients(topHeight: 150, bottomHeight: 0),
            header,
            Pages.BuildSidePanel(hasBalances: false, elements).Gap(12),
        }.WithKeyboardNavigation(),
    };
}
