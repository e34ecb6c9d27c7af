using System.IO;
using Fenwaith.Content;
using Fenwaith.Engine;
using Fenwaith.Game;
using Fenwaith.Platform;
using Fenwaith.Server;

CommandOption[] known =
[
    new("scene", "NAME", "the scene to begin with"),
    new("vehicle", "ID", "the vehicle to drive, by its number in the catalogue"),
    new("server", "HOST:PORT", "where to meet others; without it the game hosts itself"),
    new("size", "WxH", "size of the window"),
    new("data", "NAME", "keeps the player's files apart under this name"),
    new("touch", Value: null, "the mouse counts as a finger"),
    new("no-window", Value: null, "runs unseen and unheard"),
    new("seed", "N", "repeats a run"),
    new("photo", "FILE", "saves a picture and ends"),
    new("after", "SECONDS", "when to take it, 3 unless given"),
    new("help", Value: null, "shows this"),
];
var line = CommandLine.Read(args, known);
var (size, seed, after) = (line.Size("size"), line.Whole("seed"), line.Seconds("after") ?? 3);
_ = line.Address("server"); // the game reads it when it first looks for a room; a wrong one is told now
if (line.Problem == "" && line.Has("photo") && line.Has("no-window")) line.Problem = "--photo needs a window, so it can't go with --no-window.";
if (line.Problem != "" || line.Has("help"))
{
    if (line.Problem != "") Console.Error.WriteLine(line.Problem);
    else Console.WriteLine($"Fenwaith: two teams of armed drones.\n\n{line.Help()}");
    return line.Problem == "" ? 0 : 2;
}

try
{
    using var game = GameHost.Start(new GameOptions
    {
        Platform = line.Has("no-window") ? null : new RaylibPlatform { WindowSize = size, IsHurried = line.Has("photo") },
        Content = [typeof(MapScenes).Assembly, typeof(StillToCome).Assembly],
        DataFolder = DataFolder.Named(line.Text("data", "player")),
        Seed = seed,
        IsTouch = line.Has("touch"),
        Options = line.Options,
        Arguments = [.. line.Arguments],
    });
    RoomHost? rooms = null;
    GameNetwork.HostsServer = () => (rooms ??= new(Log.Info)).Port;
    App.Quitting += () => rooms?.Dispose();
    var scene = line.Text("scene", AppConstant.SceneLobby);
    if (AppConstant.SceneGames.Contains(scene) || !Scenes.Load(scene)) Scenes.Load(AppConstant.SceneLobby); // battles begin there, on any map
    if (line.Text("photo") is not { Length: > 0 } photo) game.Run();
    else
    {
        game.Advance(after);
        var sinceStart = DateTime.Now - System.Diagnostics.Process.GetCurrentProcess().StartTime;
        File.WriteAllBytes(photo, Screen.Photo());
        Console.WriteLine($"{photo} shows the game {sinceStart.TotalMilliseconds:0} ms after its start.");
    }
    return 0;
}
catch (NoWindowException problem)
{
    Console.Error.WriteLine(problem.Message);
    return 1;
}
