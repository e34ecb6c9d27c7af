using System.IO;
using Fenwaith.Content;
using Fenwaith.Platform;
using Fenwaith.Tests;

CommandOption[] known =
[
    new("photos", "DIR", "run the scenes in fixed steps, save screenshots to this folder and quit"),
    new("coarse", Value: null, "show the scenes as on weak machines"),
    new("size", "WxH", "window size (default: 1280x720)"),
    new("help", Value: null, "show this help"),
];
var line = CommandLine.Parse(args, known);
var size = line.GetSize("size") ?? (1280, 720);
var names = SceneList.Names;
string[] chosen = [.. line.Arguments.Select(SceneOf)];
var missing = Array.IndexOf(chosen, "");

if (line.Has("help") || line.Problem != "" || missing >= 0)
{
    if (missing >= 0) Console.Error.WriteLine($"There is no scene \"{line.Arguments[missing]}\".");
    else if (line.Problem != "") Console.Error.WriteLine(line.Problem);
    Console.WriteLine("Visual scenes. Give a name to open one, or none for a list of all.\n");
    Console.WriteLine($"{line.Help()}\n\nScenes: {string.Join(' ', names)}");
    return line.Has("help") ? 0 : 2;
}

Photographer.IsLowQuality = line.Has("coarse");
var options = new GameOptions
{
    Content = [typeof(VisualScene).Assembly, typeof(VehicleDesign).Assembly],
    Seed = 1,
};
if (line.GetText("photos") is { Length: > 0 } folder)
{
    Directory.CreateDirectory(folder);
    foreach (var name in chosen.Length > 0 ? chosen : names)
    {
        options.Platform = new RaylibPlatform { WindowSize = size, HasNoFrameLimit = true };
        using var game = GameHost.Start(options);
        SceneList.Photograph(game, name, folder);
    }
    return 0;
}

options.Platform = new RaylibPlatform { WindowSize = size };
using (var game = GameHost.Start(options))
{
    if (chosen.Length > 0) SceneList.Show(chosen[0]);
    else SceneList.ShowAll();
    game.Run();
}
return 0;

string SceneOf(string word) => names.FirstOrDefault(name => name.Equals(word, StringComparison.OrdinalIgnoreCase)) ?? "";
