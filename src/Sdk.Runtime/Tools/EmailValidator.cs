using System.Text.RegularExpressions;

namespace Vandrel.KZ.Tools;

public static partial class EmailValidator
{
    /// <summary>Whether it looks like an address. Only a letter can tell whether it is one.</summary>
    public static bool Validate(string emailAddress) => ValidEmailRegex().IsMatch(emailAddress);

    [GeneratedRegex(
        """^(?!\.)("([^"\r\\]|\\["\r\\])*"|([-a-z0-9!#$%&'*+/=?^_`{|}~]|(?<!\.)\.)*)(?<!\.)@[a-z0-9][\w\.-]*[a-z0-9]\.[a-z][a-z\.]*[a-z]\z""",
        RegexOptions.IgnoreCase)]
    private static partial Regex ValidEmailRegex();
}
