namespace Fenwaith.Engine;

/// <summary>The static parts of the engine, which all game code can reach.</summary>
internal static class EngineState
{
    /// <summary>Puts everything back to how it was when the program started. Parts come after those that they depend on.</summary>
    public static void Reset(GameOptions options)
    {
        Log.Reset();
        Clock.Reset();
        Dice.Reset(options.Seed);
        App.Reset(options);
        ResetServices(options);
        ResetScenes(options);
    }

    private static void ResetServices(GameOptions options)
    {
        Storage.Reset(options);
        Device.Reset(options);
        ExternalServices.Reset();
        Http.Reset();
    }

    /// <summary>Resets the open scenes, and everything that keeps track of their nodes and components.</summary>
    private static void ResetScenes(GameOptions options)
    {
        Controls.Reset();
        UpdatePasses.Reset();
        Routines.Reset();
        DestructionQueue.Reset();
        Library.Reset();
        Screen.Resize(options.Width, options.Height);
        Simulation.Reset();
        Drawables.Reset();
        Widgets.Reset();
        Sounds.Reset();
        Scenes.Reset();
    }
}
