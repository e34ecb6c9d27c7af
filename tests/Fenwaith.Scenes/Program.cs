using System.IO;
using Fenwaith.Content;
using Fenwaith.Platform;
using Fenwaith.Tests;

CommandOption[] commandOptions =
[
    new("photos", "DIR", "run the scenes in fixed steps, save screenshots to this folder and quit"),
    new("coarse", ValuePlaceholder: null, "show the scenes as on weak machines"),
    new("size", "WxH", "window size (default: 1280x720)"),
    new("help", ValuePlaceholder: null, "show this help"),
];
var commandLine = CommandLine.Parse(args, commandOptions);
var windowSize = commandLine.GetSize("size") ?? (1280, 720);
var sceneNames = SceneList.SceneNames;
string[] selectedNames = [.. commandLine.Arguments.Select(FindSceneName)];
var unknownIndex = Array.IndexOf(selectedNames, "");

if (commandLine.HasOption("help") || commandLine.ErrorMessage != "" || unknownIndex >= 0)
{
    if (unknownIndex >= 0) Console.Error.WriteLine($"There is no scene \"{commandLine.Arguments[unknownIndex]}\".");
    else if (commandLine.ErrorMessage != "") Console.Error.WriteLine(commandLine.ErrorMessage);
    Console.WriteLine("Visual scenes. Give a name to open one, or none for a list of all.\n");
    Console.WriteLine($"{commandLine.GetHelpText()}\n\nScenes: {string.Join(' ', sceneNames)}");
    return commandLine.HasOption("help") ? 0 : 2;
}

SceneRecorder.IsLowQuality = commandLine.HasOption("coarse");
var gameOptions = new GameOptions
{
    Assemblies = [typeof(VisualScene).Assembly, typeof(VehicleDesign).Assembly],
    Seed = 1,
};
if (commandLine.GetText("photos") is { Length: > 0 } screenshotFolder)
{
    Directory.CreateDirectory(screenshotFolder);
    foreach (var name in selectedNames.Length > 0 ? selectedNames : sceneNames)
    {
        gameOptions.Platform = new RaylibPlatform { WindowSize = windowSize, IsUnattended = true };
        using var game = GameHost.Start(gameOptions);
        SceneList.TakeScreenshots(game, name, screenshotFolder);
    }
    return 0;
}

gameOptions.Platform = new RaylibPlatform { WindowSize = windowSize };
using (var game = GameHost.Start(gameOptions))
{
    if (selectedNames.Length > 0) SceneList.ShowScene(selectedNames[0]);
    else SceneList.ShowSceneMenu();
    game.Run();
}
return 0;

string FindSceneName(string argument) => sceneNames.FirstOrDefault(name => name.Equals(argument, StringComparison.OrdinalIgnoreCase)) ?? "";
