using System.Diagnostics;
using System.IO;
using System.Reflection;
using System.Threading;
using System.Threading.Tasks;
using Xunit.Runner.InProc.SystemConsole;

namespace Fenwaith.Tests;

/// <summary>A child process that runs a static method of the test project, so that a test can kill it at any moment.</summary>
public sealed class ChildProcess : IDisposable
{
    /// <summary>The test project's own executable. Starting it directly also works where .NET isn't installed.</summary>
    private static readonly string _executablePath =
        Path.ChangeExtension(typeof(ChildProcess).Assembly.Location, OperatingSystem.IsWindows() ? "exe" : null);

    private const int ExitTimeoutMilliseconds = 5000;

    private readonly Process _process;

    /// <param name="displayName">The display on which the child process opens its windows. By default, the same one as for this
    /// process.</param>
    public ChildProcess(Action<string> method, string methodArgument, string? displayName = null)
    {
        var startInfo = new ProcessStartInfo(_executablePath) { RedirectStandardInput = true, RedirectStandardOutput = true };
        var type = method.Method.DeclaringType!.FullName!;
        foreach (var argument in new[] { type, method.Method.Name, methodArgument }) startInfo.ArgumentList.Add(argument);
        startInfo.Environment["DOTNET_EnableDiagnostics"] = "0"; // a killed process would leave diagnostics files behind
        if (displayName != null)
        {
            startInfo.Environment["DISPLAY"] = displayName;
            startInfo.Environment.Remove("WAYLAND_DISPLAY");
        }
        _process = Process.Start(startInfo)!;
    }

    /// <summary>Waits for the next line of output.</summary>
    public string? ReadLine() => _process.StandardOutput.ReadLine();

    public ValueTask<string?> ReadLineAsync(CancellationToken cancellationToken) =>
        _process.StandardOutput.ReadLineAsync(cancellationToken);

    public void WriteLine(string line) => _process.StandardInput.WriteLine(line);

    /// <summary>Kills the process.</summary>
    /// <param name="includeChildren">Whether to kill its child processes too. Finding them takes half a second on a busy machine.</param>
    /// <returns>The complete lines of output that haven't been read yet.</returns>
    public string[] Kill(bool includeChildren = false)
    {
        _process.Kill(includeChildren);
        var lines = _process.StandardOutput.ReadToEnd().Split('\n')[..^1];
        _process.WaitForExit();
        return lines;
    }

    /// <summary>
    /// Closes the input, so that the process exits by itself and leaves no files behind. Kills it if it doesn't exit in time.
    /// </summary>
    public void Dispose()
    {
        if (!_process.HasExited) _process.StandardInput.Close();
        if (!_process.WaitForExit(ExitTimeoutMilliseconds)) Kill(includeChildren: true);
        _process.Dispose();
    }

    /// <summary>The entry point of the test project. Runs a single method for <see cref="ChildProcess"/>, or otherwise the tests.</summary>
    private static int Main(string[] arguments)
    {
        if (arguments.Length != 3 || typeof(ChildProcess).Assembly.GetType(arguments[0]) is not { } type)
            return ConsoleRunner.Run(arguments).GetAwaiter().GetResult();
        var method = type.GetMethod(arguments[1], BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)!;
        method.CreateDelegate<Action<string>>()(arguments[2]);
        return 0;
    }
}
