using System;
using Net.Vandrel.Pelican.Common;
using Vandrel.KZ.Bundles.Variables;
using Predicted = Net.Vandrel.Services.Nevrin.PredictOutputConfigValue;

namespace Vandrel.KZ.Bundles;

/// <summary>Makes the node for a value of a bundle.</summary>
public static class NodeVarVisitor
{
    public static RuntimeConfigNode GetRuntimeVariable(string variableName, NodeVar nodeVar, NodeSource source) => nodeVar switch
    {
        NodeVar.nin it => new RuntimeConfigInt(variableName, it.Value.Val, source),
        NodeVar.nlo it => new RuntimeConfigLong(variableName, it.Value.Val, source),
        NodeVar.ndb it => new RuntimeConfigDouble(variableName, it.Value.Val, source),
        NodeVar.nbo it => new RuntimeConfigBool(variableName, it.Value.Val, source),
        NodeVar.nst it => new RuntimeConfigString(variableName, it.Value.Val, source),
        NodeVar.ndt it => new RuntimeConfigDateTime(variableName, it.Value.Val, source),
        NodeVar.nbi it => new RuntimeConfigBinaryInfo(variableName, it.Value.Val, source),
        NodeVar.nfl it => new RuntimeConfigFlowId(variableName, it.Value.Val, source),
        NodeVar.npk it => new RuntimeConfigPackageId(variableName, it.Value.Val, source),
        NodeVar.nit it => new RuntimeConfigItemId(variableName, it.Value.Val, source),
        NodeVar.nle it => new RuntimeConfigLadderId(variableName, it.Value.Val, source),
        NodeVar.nfo it => new RuntimeConfigFormula(variableName, it.Value.Val, source),
        NodeVar.nfs it => new RuntimeConfigFormulaSegmentation(variableName, it.Value.Val, source),
        _ => throw new ArgumentOutOfRangeException(nameof(nodeVar)),
    };
}

/// <summary>Makes the node for a predicted value.</summary>
public static class NevrinConfigVarVisitor
{
    public static RuntimeConfigNode GetRuntimeVariable(string variableName, Predicted value, NodeSource source) => value switch
    {
        Predicted.NodeVarBool it => new RuntimeConfigBool(variableName, it.Value.Val, source),
        Predicted.NodeVarInt it => new RuntimeConfigInt(variableName, it.Value.Val, source),
        Predicted.NodeVarLong it => new RuntimeConfigLong(variableName, it.Value.Val, source),
        Predicted.NodeVarDouble it => new RuntimeConfigDouble(variableName, it.Value.Val, source),
        Predicted.NodeVarString it => new RuntimeConfigString(variableName, it.Value.Val, source),
        Predicted.NodeVarDateTime it => new RuntimeConfigDateTime(variableName, it.Value.Val, source),
        Predicted.NodeVarItem it => new RuntimeConfigItemId(variableName, it.Value.Val, source),
        Predicted.NodeVarPackage it => new RuntimeConfigPackageId(variableName, it.Value.Val, source),
        Predicted.NodeVarBinary it => new RuntimeConfigBinaryInfo(variableName, it.Value.Val, source),
        Predicted.NodeEmpty => new RuntimeConfigEmptyNode(variableName, source),
        _ => throw new ArgumentOutOfRangeException(nameof(value)),
    };
}
