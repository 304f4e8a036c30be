namespace Game;

/// <content>The mascot keeps the player company at the wheel.</content>
public partial class PrizeWheelDialog
{
    [Required]
    private ZazaraRenderRequester renderReq;

    private SceneObject? zazara;

    private void SetupRenderZazara()
    {
        RemoveMascot();
        if (ZazaraStateController.HasInstance() && ZazaraStateController.Instance.CloudTemplateInst is SceneObject template)
        {
            zazara = renderReq.SetupRenderZazara(
                StylesAssistant.Instance.GetCurrentStyleId() ?? "", template, enableNow: true, playUiIdle: true,
                (int)ZazaraRenderAssistant.RenderSize.large, useInstantiated: false, antiAlias: false);
        }
    }

    private void RemoveMascot()
    {
        renderReq.EnableRenderCam(false, freeAll: false);
        Destroy(zazara);
        zazara = null;
    }
}
