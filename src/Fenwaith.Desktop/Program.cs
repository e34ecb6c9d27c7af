using Fenwaith.Content;

IcuFallback.ApplyIfNeeded();
Terminal.AttachToTerminal();
if (NativeLibraries.RepairAndRestart(args) is { } exitCode) return exitCode;

var options = new LaunchOptions(args, new GameContent(GameLauncher.ContentAssemblies));
if (options.ErrorMessage != "")
{
    Terminal.ShowError($"{options.ErrorMessage} See --help.");
    return 2;
}
if (options.Has(KnownOptions.Help)) Console.WriteLine(options.GetHelpText());
else if (options.Has(KnownOptions.Licenses)) Console.WriteLine(Licenses.ReadLicenses());
else if (options.Has(KnownOptions.AddToMenu))
    ApplicationMenu.AddGame(args.Where(static argument => argument.Split('=')[0] != $"--{KnownOptions.AddToMenu.Name}"));
else return new GameLauncher(options).Run();
return 0;
