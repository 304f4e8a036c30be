namespace Rpc;

/// <summary>
/// Names a value's own type. On the wire the full class name tells which type stands behind a value
/// that is declared as a mixin.
/// </summary>
public interface IRTTI
{
    string GetPackageName();
    string GetClassName();
    string GetFullClassName();
}
