using System.Collections.Concurrent;
using System.Reflection;
using Xunit.v3;

namespace Fenwaith.Tests;

/// <summary>
/// Makes a test fail if a game logs errors or exceptions, unless the test expects them with <see cref="ExpectsErrorsAttribute"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class LoggedErrorsFailAttribute : BeforeAfterTestAttribute
{
    // Cleared after each test, not before it, so that errors from the next test's constructor count too.
    private static readonly ConcurrentQueue<(string Text, string Location)> _errors = new();

    static LoggedErrorsFailAttribute() => Log.ErrorLogged += AddError;

    /// <summary>Records an error from a game client that has its own log.</summary>
    internal static void AddError(string text, string location) => _errors.Enqueue((text, location));

    /// <summary>Records a line from a server's log, which contains only errors.</summary>
    internal static void AddError(string text) => AddError(text, "");

    public override void After(MethodInfo method, IXunitTest test)
    {
        // A test that fails early may leave its game running. The next test in this process could then not start a game.
        if (TestContext.Current.TestState?.Result == TestResult.Failed) GameHost.Current?.Dispose();
        var errors = _errors.ToArray();
        _errors.Clear();
        var methodTexts = GetExpectedErrors(method);
        var classTexts = GetExpectedErrors(method.DeclaringType!);
        var unexpectedErrors = errors
            .Where(error => !methodTexts.Concat(classTexts).Any(text => ContainsText(error, text)))
            .DistinctBy(static error => error.Text)
            .Select(static error => $"{error.Text}\n{error.Location}")
            .ToArray();
        const string failureMessage = "Errors were logged. "
            + "Fix their cause, or declare them with [ExpectsErrors] if the test causes them on purpose.";
        Assert.True(unexpectedErrors.Length == 0, $"{failureMessage}\n{string.Join('\n', unexpectedErrors)}");
        if (test.TestMethodArguments.Length > 0) return; // not every case of a theory has to cause the errors
        foreach (var text in methodTexts)
            Assert.True(errors.Any(error => ContainsText(error, text)), $"The test expects this error, but it wasn't logged: {text}");
    }

    private static bool ContainsText((string Text, string Location) error, string text) =>
        error.Text.Contains(text, StringComparison.Ordinal);
    private static IReadOnlyList<string> GetExpectedErrors(MemberInfo member) =>
        member.GetCustomAttribute<ExpectsErrorsAttribute>()?.ErrorTexts ?? [];
}

/// <summary>Marks a test that causes errors on purpose. If a class is marked, each of its tests may cause them.</summary>
/// <param name="texts">A part of the text of each expected error.</param>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Class)]
public sealed class ExpectsErrorsAttribute(params string[] texts) : Attribute
{
    public IReadOnlyList<string> ErrorTexts => texts;
}
